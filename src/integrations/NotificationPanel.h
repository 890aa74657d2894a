#pragma once

#include "records/ServiceRecords.h"
#include "ui/RowList.h"

namespace carrom {

// The list of the service's notices, with a row for each while it is shown. The notices last from a login to
// its logout, whatever becomes of the screen. Rows are numbered from 1.
class NotificationPanel : public Component {
 public:
  static inline Ref<NotificationPanel> m_NotificationPanel;  // once the screen has been built

  NotificationPanel() { m_NotificationPanel = this; }

  Ref<RowList> Panel;         // set with the layout
  int NotificationCount = 0;  // nothing keeps it; `ReturnNotificationListCount` tells

  // Both bring the rows and the lobby's badge up to date.
  static void GotNotification(const AdminMsgData& data);
  static void ClearList();
  static int ReturnNotificationListCount();

  // The pictures that have come. They are kept by their address, so rows can share one.
  static Handle<Texture> GetTexture(int index);
  static void AddToTextureList(Handle<Texture> Temp, int index);
  static void ClearTextureList();

  void InstantiateListElements();  // for the notices that have no row yet; scrolls to the top
  void DestroyEle();
  void OnCrossPressed();

 protected:
  void onEnable() override { InstantiateListElements(); }
  void onDisable() override { DestroyEle(); }

 private:
  std::size_t notificationEleCount = 0;  // the notices that have a row
};

// One row. A picture that doesn't come is asked for again when the row is next built.
class NotificationButton : public Component {
 public:
  // Set with the layout.
  Ref<Text> Message, Heading;
  Ref<Picture> Icon;  // only in a row with a picture
  Ref<Object> DownloadButton;

  void SetMyData(const AdminMsgData& temp, int index);
  void OnDownLoadClicked();  // follows the notice's link

 protected:
  void onStart() override;

 private:
  Sequence downloadPic(std::string url);
  void show(Handle<Texture> picture);

  AdminMsgData data_;
  int index_ = 0;
};

void buildNotificationPanel(Object& panel);
// Gives the list's last row its place and its look.
NotificationButton& buildNotificationRow(RowList& list, Object& row, bool withPicture);

}  // namespace carrom
