#pragma once

#include "records/ServiceRecords.h"
#include "xmpp/Fields.h"

// Fields that several requests and pushes share.
namespace carrom {

// Which parts of the game the service offers: a "bool" and a message for each.
GameFeatureData featuresOf(const Reader& query);

// The stakes that tables are offered for.
std::vector<CarromLevelStruct> stakesOf(const Reader& query);

}  // namespace carrom
