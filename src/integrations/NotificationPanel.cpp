/*
 * Keeps the service's notices and their pictures apart from the screen that shows them, and builds
 * the screen's rows from them. A new notice goes into the kept list first; then a visible panel
 * adds the rows it lacks and the menu renews its count. A hidden panel has no rows and builds them
 * all when it is enabled. A row takes its picture from the kept ones or fetches it and stores it
 * there for others with the same address.
 */
#include "integrations/NotificationPanel.h"

#include <map>

#include "base/Log.h"
#include "base/Text.h"
#include "integrations/DeepLink.h"
#include "shell/MainApplication.h"
#include "shell/lobby/mainMenuScriptNew.h"
#include "shell/navigation/Tap.h"
#include "ui/Fetch.h"
#include "ui/ImageCache.h"

namespace carrom {
namespace {

// Every board destroys the screens, so these lie on an object of their own. It comes with the first notice.
struct KeptNotices : Singleton<KeptNotices> {
  using Singleton::instance;

  std::vector<AdminMsgData> AlertNotification;
  std::map<std::string, Handle<Texture>> TextureList_;

  void onCreate() override { object().surviveSceneLoads(); }
};

std::optional<std::string> pictureOfRow(int index) {
  // Rows count from 1 and the list from 0, so row 3 reads element 2. A number beyond the list
  // gives no address, as when the list was cleared while a picture was on its way. Past this check
  // the instance exists, since the count is 0 without it.
  if (index < 1 || index > NotificationPanel::ReturnNotificationListCount()) return {};
  return KeptNotices::instance->AlertNotification[static_cast<std::size_t>(index - 1)].imageURl;
}

void showNews() {
  // A panel that isn't running is left alone, because `onEnable` builds its rows later.
  if (const auto list = NotificationPanel::m_NotificationPanel; list && list->running())
    list->InstantiateListElements();
  if (const auto menu = mainMenuScriptNew::m_mainMenuScript) menu->SetNotificationCount();
}

}  // namespace

void NotificationPanel::GotNotification(const AdminMsgData& data) {
  KeptNotices::Instance()->AlertNotification.push_back(data);
  showNews();
}

void NotificationPanel::ClearList() {
  if (const auto kept = KeptNotices::instance) kept->AlertNotification.clear();
  showNews();
}

int NotificationPanel::ReturnNotificationListCount() {
  const auto kept = KeptNotices::instance;
  return kept ? static_cast<int>(kept->AlertNotification.size()) : 0;
}

Handle<Texture> NotificationPanel::GetTexture(int index) {
  const auto url = pictureOfRow(index);
  // For an address without a picture, `[]` enters an empty handle, which `SetMyData` takes as not
  // there yet.
  return url ? KeptNotices::instance->TextureList_[*url] : Handle<Texture>();
}

void NotificationPanel::AddToTextureList(Handle<Texture> Temp, int index) {
  if (const auto url = pictureOfRow(index)) KeptNotices::instance->TextureList_[*url] = std::move(Temp);
}

void NotificationPanel::ClearTextureList() {
  if (const auto kept = KeptNotices::instance) kept->TextureList_.clear();
}

void NotificationPanel::InstantiateListElements() {
  const auto& notices = KeptNotices::Instance()->AlertNotification;
  // The loop below can only add rows, so after `ClearList` the old ones have to be removed here,
  // and the counter set back with them.
  if (notices.empty()) DestroyEle();
  // Goes on from the last notice that has a row: with 3 rows and 5 notices it handles elements 3
  // and 4, which become rows 4 and 5.
  for (; notificationEleCount < notices.size(); ++notificationEleCount) {
    const AdminMsgData& notice = notices[notificationEleCount];
    NotificationButton& row = buildNotificationRow(*Panel, Panel->addRow(), !notice.imageURl.empty());
    // The new row is already in the count, so this is its own number, from 1.
    row.SetMyData(notice, Panel->count());
  }
  Panel->view().refresh();
  Panel->view().toStart();
}

void NotificationPanel::DestroyEle() {
  Panel->clear();
  notificationEleCount = 0;
}

void NotificationPanel::OnCrossPressed() {
  tapped();
  MainApplication::screenSwitcher->SwitchMainScreen();
}

// --- A row

void NotificationButton::SetMyData(const AdminMsgData& temp, int index) {
  constexpr std::size_t kMostLetters = 600;  // more than a row has room for
  index_ = index;
  data_ = temp;
  Message->text = shorten(temp.message, kMostLetters, "…");
  Heading->text = shorten(temp.heading, kMostLetters, "…");
  DownloadButton->setActive(!temp.url.empty());
  if (temp.url.empty())  // the texts take its room
    Message->object().parent()->rect()->stretch();
  // A picture set here also spares the download, since `onStart` fetches only when the texture is
  // missing.
  if (const auto kept = NotificationPanel::GetTexture(index); kept && Icon) show(kept);
}

void NotificationButton::onStart() {
  if (Icon && !Icon->texture) start(downloadPic(data_.imageURl));
}

// The address is taken by value because the sequence goes on after its caller has returned, when a
// reference might no longer hold.
Sequence NotificationButton::downloadPic(std::string url) {
  const Fetched file = co_await fetch(url);
  const auto picture = co_await ImageCache::decode(file.bytes);
  if (picture) {
    NotificationPanel::AddToTextureList(picture, index_);
    show(picture);
  } else {
    // A fetch that succeeded means that the bytes came but could not be decoded; otherwise the
    // fetch's own error is told.
    log("A notice's picture " + shorten(url, 200) + " has error " + (file ? "it is no picture" : file.error));
  }
}

void NotificationButton::show(Handle<Texture> picture) {
  Icon->texture = std::move(picture);
  Icon->object().setActive(true);
}

void NotificationButton::OnDownLoadClicked() {
  tapped();
  DeepLink::Instance()->PerformDeepLinkOnUrl(data_.url);
}

}  // namespace carrom
