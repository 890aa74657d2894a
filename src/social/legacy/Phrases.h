// The game has the service's phrases in `ChatScreenPanel` today.
#pragma once

#include "ui/Script.h"

namespace carrom {

// The player's own phrases, the newest first. In their file each ends with a hyphen, so one that holds a
// hyphen comes back as two.
std::vector<std::string> ownPhrases();
void addOwnPhrase(const std::string& phrase);
void deleteOwnPhrase(const std::string& phrase);  // wherever it stands

// A phrase of the chat dialog, which its child "Label" shows.
class PDMHandler : public Component {
 public:
  Ref<Object> deleteButton;

  void onPDMPressed();  // puts it into the dialog's input
  void setDeleteButtonActive(bool val) { deleteButton->setActive(val); }
  void onDeletePressed();
  void repositionAllPDMs();  // those below move up

 private:
  const std::string& phrase() const;
};

}  // namespace carrom
