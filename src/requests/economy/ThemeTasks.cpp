/*
 * Fetches the themes of the board and buys one. The hash request lets a caller compare catalogues
 * before asking for the whole; the catalogue is then read as categories that hold themes, and goes
 * out together with the hash the caller gave. A purchase is addressed to the table itself, while
 * the other two requests go to a server that the caller names.
 */
#include "requests/economy/ThemeTasks.h"

namespace carrom {

using X = XmppConstants;

// Shared by the hash and the catalogue; a purchase has its own timeout text.
constexpr std::string_view kThemesLate = "Task timeout! Try again later.";

RequestKind GetThemeStoreHashTask::kind{.ns = "game:iq:themehash",
                                        .type = X::STR_GET,
                                        .idPrefix = "GetThemeStoreHashTask",
                                        .errorText = "Theme store hash error.",
                                        .timeoutText = kThemesLate,
                                        .needsQuery = false,
                                        .refused = Refused::WITH_FIXED_TEXT};
RequestKind GetThemeStoreItemsTask::kind{.ns = "game:iq:themeitems",
                                         .type = X::STR_GET,
                                         .idPrefix = "GetThemeStoreItemsTask",
                                         .errorText = "Retrieving store items error.",
                                         .timeoutText = kThemesLate,
                                         .needsQuery = false,
                                         .refused = Refused::WITH_FIXED_TEXT};
RequestKind ThemePurchaseTask::kind{.ns = "game:iq:purchasetheme",
                                    .type = X::STR_SET,
                                    .idPrefix = "ThemePurchaseTask",
                                    .errorText = "Error in purchasing Theme.",
                                    .timeoutText = "Task timeout. Try after some time.",
                                    .needsQuery = false};

namespace {

// Builds one theme from child elements. ThemeHash and ThemeUrl come from hash and url, while the
// detail pair comes from sshash and ssurl, so take care not to swap them.
Handle<VirtualTheme> themeOf(const Reader& known) {
  const auto theme = make<VirtualTheme>();
  theme->ThemeHash = known.text("hash");
  theme->ThemeName = known.text("name");
  theme->ThemeCost = known.text("cost");
  theme->ThemeIndex = known.strict<int>("index");
  theme->ThemeUrl = known.text("url");
  theme->ThemeDetailHash = known.text("sshash");
  theme->ThemeDetailUrl = known.text("ssurl");
  return theme;
}

}  // namespace

XmppReturnStatus GetThemeStoreItemsTask::getThemeStoreItems(const Jid& server, Text themeHash) {
  // The hash is not sent, just remembered for the success event. A second call that reaches the
  // writing replaces it.
  return ask(server, [&](Writer&) { themeHash_ = themeHash; });
}

void GetThemeStoreItemsTask::succeeded(const Answer& answer) {
  VirtualThemeStore store;
  store.m_imagesPerRow = answer.query.strict<int>("count");
  store.m_themeImageUrl = answer.query.text("url");
  for (const Reader& known : answer.query.each("category")) {
    // The category joins the store while still empty and is filled through the reference, so the
    // store keeps a category without themes too.
    auto& category = *store.m_themeCategories.emplace_back(make<VirtualThemeCategory>());
    // The type is an attribute of the category, whereas the fields of a theme are elements.
    category.CategoryName = known.attribute("ctype");
    for (const Reader& theme : known.each("themeitem")) category.m_virtualThemes.push_back(themeOf(theme));
  }
  OnThemeStoreItemsSuccess(themeHash_, store);
}

XmppReturnStatus ThemePurchaseTask::PurchaseTheme(Text tableId, int themeIndex) {
  // Index 0 and negative ones are refused along with an empty table. PurchaseTheme with index 0
  // returns XMPP_RETURN_BADSTATE, sends nothing and raises no event.
  if (tableId.empty() || themeIndex <= 0) return XMPP_RETURN_BADSTATE;
  // The table id serves as the address, which is why the query holds the index and no table.
  return ask(Jid(tableId), [&](Writer& query) { query.number("index", themeIndex); });
}

void ThemePurchaseTask::succeeded(const Answer& answer) {
  const Reader& query = answer.query;
  // The index is the one the reply names; the task does not remember which theme was asked for.
  OnBuyThemeSuccess(query.strict<int>("index"), query.text("url"), query.text("cost"), query.text("hash"));
}

}  // namespace carrom
