#pragma once

#include "server/Services.h"

namespace carrom::server {

// Stands for the social network's picture lookup: every social account that has been here has a face, which
// follows from its id.
class SocialPictures : public Subject {
 public:
  explicit SocialPictures(Services& all);

 private:
  void offer(const Jid& player);
};

}  // namespace carrom::server
