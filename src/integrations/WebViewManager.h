#pragma once

#include "ui/Theme.h"

namespace carrom {

// The panel of a web page, over the current screen; its object has the tag kTag. The page is drawn by the
// device's web view. Where the device has none, the page opens outside and the panel says so. The back key
// and a change of screen close it.
class WebViewManager : public Component {
 public:
  static constexpr const char* kTag = "WebViewScreen";

  std::string Url;  // to be set before it is opened

  // Set with the layout.
  Ref<Object> goWebView;  // all that is seen of the panel
  Ref<Text> goTitle;
  Ref<Object> header;
  Ref<Object> standIn;  // in the place of the page, with these two
  Ref<Text> address, whereabouts;

  WebViewManager();

  // Does all that it takes to show a page on the whole screen.
  static void showPage(const std::string& url, const std::string& title);
  static bool closePage();  // false when none is open

  void openView(bool ifFullScreen);
  void startView(bool ifFullScreen);
  void setTitle(const std::string& title) { goTitle->text = title; }
  void closeView();  // leaves the panel at alpha 0

  // The phone calls these back by name, each with an address.
  void OnPageFinished(const std::string&) {}
  void OnCloseURLHit(const std::string&) { closeView(); }
  void OnOtherGameLinkHit(const std::string& s);
  void OnDeepLinkURLHit(const std::string&) { closeView(); }

 private:
  void tellWhereabouts(bool opened);

  bool open_ = false;
};

void buildWebPagePanel(Object& parent);

}  // namespace carrom
