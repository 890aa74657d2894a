/*
 * Gives the two rematch requests their static kinds: each is a set under its own namespace, with
 * its class name as id prefix and needsQuery false.
 */
#include "requests/table/RematchTasks.h"

namespace carrom {

using X = XmppConstants;

RequestKind PlayAgainTask::kind{
    .ns = "carrom:iq:playagain", .type = X::STR_SET, .idPrefix = "PlayAgainTask", .needsQuery = false};
RequestKind PlayerChipsBuyingRematchScreenTask::kind{.ns = "carrom:iq:pleasewait",
                                                     .type = X::STR_SET,
                                                     .idPrefix = "PlayerChipsBuyingRematchScreenTask",
                                                     .needsQuery = false};

}  // namespace carrom
