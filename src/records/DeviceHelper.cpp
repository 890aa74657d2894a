/*
 * Gives the game its device id, its version and MD5 digests. The id and the calls to the phone's
 * side go through two replaceable functions; by default the id comes from a file in the data
 * directory, and a call answers with an empty text.
 */
#include "records/DeviceHelper.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include "base/Log.h"
#include "base/Text.h"
#include "engine/system/Storage.h"

namespace carrom {
namespace {

std::string hexadecimal(std::string_view bytes) {
  constexpr char digits[] = "0123456789abcdef";
  std::string text;
  // The bytes are read as unsigned, since a negative char would give an index outside the digits.
  // The high half comes first: 0x4f becomes "4f".
  for (const unsigned char byte : bytes) {
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

// A guest's account hangs on it, so only the user may read it.
std::string keptId() {
  const auto file = engine::dataDirectory() / "device_id";
  // An empty file counts as no id, and a new one is made from 16 bytes, which give 32 digits.
  if (const auto id = engine::readFile(file); id && !id->empty()) return *id;
  std::string bytes(16, '\0');
  RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
  const std::string id = hexadecimal(bytes);
  try {
    engine::replaceFile(file, id, true);
  } catch (const std::exception& error) {
    // The new id is still returned when it can't be written; the static in Device::id then holds
    // it for this run, and the next start makes another.
    log(std::string("The device's id can't be kept: ") + error.what());
  }
  return id;
}

}  // namespace

std::function<std::string()> Device::id = [] {
  static const std::string id = keptId();
  return id;
};
decltype(Device::call) Device::call = [](const auto&, const auto&) { return std::string(); };

bool Util::IfFacebookAppPresentOnMobile() { return toBool(Device::call("isFacebookPresent", {})); }

std::string DeviceHelper::GetApplicationVersion() {
  const std::string version = Device::call("getAppVersionName", {});
  return version.empty() ? "1.0" : version;
}

// Lowered here because a platform's own Device::id may answer in capitals.
std::string DeviceHelper::GetDeviceId() { return lower(Device::id()); }

std::string DeviceHelper::CalculateMD5Hash(std::string_view text) {
  std::string digest(EVP_MAX_MD_SIZE, '\0');
  unsigned size = 0;
  EVP_Digest(text.data(), text.size(), reinterpret_cast<unsigned char*>(digest.data()), &size, EVP_md5(),
             nullptr);
  // The buffer has room for the longest digest; MD5 fills 16 bytes, and the rest is cut off before
  // conversion.
  return hexadecimal(std::string_view(digest).substr(0, size));
}

}  // namespace carrom
