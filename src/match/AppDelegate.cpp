#include "match/AppDelegate.h"

namespace carrom {

void AppDelegate::sendStrikerShot(const std::string&, const std::vector<int>&, CarromenState, float,
                                  const std::map<int, vec2>&, int, bool, const std::vector<std::string>&,
                                  bool) {}
void AppDelegate::sendMoveCarromPosition(const std::string&, int, const std::vector<float>&, bool) {}
void AppDelegate::sendAimStriker(const std::string&, int, const std::vector<float>&,
                                 const std::vector<float>&, const std::vector<float>&) {}
void AppDelegate::sendRotateCarrommen(const std::string&, int, const std::vector<float>&, float) {}

}  // namespace carrom
