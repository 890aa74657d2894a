// The game lists players nearby in `NearbyScreen` today.
#pragma once

#include "social/friends/ExpandingRow.h"

namespace carrom {

struct Friend;

// A second design for the row of a player nearby, which no screen builds.
class NearByItemUI : public ExpandingRow {
 public:
  static inline bool isAlreadyClicked = false;

  void onClick();
  void playTweenImmediateReverse() { closeAtOnce(); }
};

struct NearByFriendScreen {
  static inline Ref<NearByItemUI> lastClicked;  // the open row
};

NearByItemUI& buildNearByItem(Object& parent, const Handle<Friend>& player);

}  // namespace carrom
