/*
 * Declares the requests for the themes: the hash of the catalogue, the catalogue itself, and a
 * purchase. Each returns the status of the sending at once and reports the outcome later through
 * one of its two events. Only the catalogue request keeps something in between, the hash it was
 * given.
 */
#pragma once

#include "records/StoreRecords.h"
#include "requests/Tasks.h"

// Looks of the board for chips.
namespace carrom {

// The version of the catalogue.
class GetThemeStoreHashTask : public RequestTask {
 public:
  Event<Text> OnThemeStoreHashSuccess, OnThemeStoreHashError;
  explicit GetThemeStoreHashTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus getThemeStoreHash(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnThemeStoreHashSuccess(answer.query.text("themehash")); }
  void failed(const Answer& answer) override { OnThemeStoreHashError(answer.error); }
};

class GetThemeStoreItemsTask : public RequestTask {
 public:
  // The store is built for this one call, so copy what is needed later.
  Event<Text, const VirtualThemeStore&> OnThemeStoreItemsSuccess;  // with the hash that was given
  Event<Text> OnThemeStoreItemsError;
  explicit GetThemeStoreItemsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus getThemeStoreItems(const Jid& server, Text themeHash);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnThemeStoreItemsError(answer.error); }

  // Written when the request is made and read when the answer succeeds; an error leaves it unused.
  std::string themeHash_;
};

// Needs a table, and an index from 1 up.
class ThemePurchaseTask : public RequestTask {
 public:
  Event<int, Text, Text, Text> OnBuyThemeSuccess;  // theme, picture, cost, hash
  Event<Text> OnBuyThemeError;
  explicit ThemePurchaseTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus PurchaseTheme(Text tableId, int themeIndex);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnBuyThemeError(answer.error); }
};

}  // namespace carrom
