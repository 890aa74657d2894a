/*
 * Keeps the player's own phrases in one text file and handles the taps on a phrase in the chat
 * dialog. Adding and deleting read the whole file and write it anew through keepPhrases, which
 * logs a failed write instead of passing it on.
 */
#include "social/legacy/Phrases.h"

#include "base/Log.h"
#include "base/Text.h"
#include "engine/system/Storage.h"
#include "social/legacy/ChatDialog.h"

namespace carrom {
namespace {

std::filesystem::path phraseFile() { return dataDirectory() / "PDM.txt"; }

void keepPhrases(const std::string& all) try {
  replaceFile(phraseFile(), all);
} catch (const std::system_error& error) {  // the dialog goes on with them
  log(std::string("The phrases aren't kept: ") + error.what());
}

}  // namespace

std::vector<std::string> ownPhrases() {
  auto all = split(readFile(phraseFile()).value_or(""), '-');
  // A file with "b-a-" splits into "b", "a" and an empty end, which is dropped.
  std::erase(all, "");
  return all;
}

void addOwnPhrase(const std::string& phrase) {
  if (!phrase.empty()) keepPhrases(phrase + "-" + readFile(phraseFile()).value_or(""));
}

void deleteOwnPhrase(const std::string& phrase) {
  if (!readFile(phraseFile())) return;
  std::string kept;
  for (const std::string& one : ownPhrases())
    if (one != phrase) kept += one + "-";
  keepPhrases(kept);
}

const std::string& PDMHandler::phrase() const { return object().child("Label")->get<Text>()->text; }

void PDMHandler::onPDMPressed() {
  const ChatDialog& chat = *object().getAbove<ChatDialog>();
  if (chat.isPlayerSitting) chat.inputField->setValue(chat.inputField->value() + phrase() + " ");
}

void PDMHandler::onDeletePressed() {
  object().setActive(false);
  deleteOwnPhrase(phrase());
  repositionAllPDMs();
}

void PDMHandler::repositionAllPDMs() {
  const Rect& gone = *object().rect();
  // Lower rows have a smaller y: with the deleted row at -100 and 40 high, one at -150 rises to
  // -100.
  for (const Object* other : object().parent()->children())
    if (float& y = other->rect()->anchoredPosition.y; other->active() && y < gone.anchoredPosition.y)
      y += gone.size().y + 10;
}

}  // namespace carrom
