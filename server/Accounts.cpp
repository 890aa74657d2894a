#include "server/Accounts.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "base/Text.h"
#include "engine/system/Storage.h"
#include "server/GameService.h"

namespace carrom::server {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Account, name, salt, passwordHash, isOpponent, money, gems,
                                                xp, wins, losses, winStreak, potted, picture, avatar)

namespace {

using Json = nlohmann::json;

constexpr const char* kFiles[] = {"accounts.json", "accounts.spare.json"};  // in the order of their writing
constexpr int kSaltBytes = 16, kHashBytes = 32, kHashRounds = 20000;

unsigned char* bytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string hashOf(const std::string& password, std::string salt) {
  std::string hash(kHashBytes, '\0');
  if (PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), bytesOf(salt),
                        static_cast<int>(salt.size()), kHashRounds, EVP_sha256(), kHashBytes,
                        bytesOf(hash)) != 1)
    throw std::runtime_error("a password can't be hashed");
  return toBase64(hash);
}

std::string newSalt() {
  std::string salt(kSaltBytes, '\0');
  if (RAND_bytes(bytesOf(salt), kSaltBytes) != 1) throw std::runtime_error("there are no random bytes");
  return toBase64(salt);
}

}  // namespace

Accounts::Accounts(std::filesystem::path folder) : folder_(std::move(folder)) {
  for (const char* name : kFiles) {
    const auto file = folder_ / name;
    if (folder_.empty() || !std::filesystem::exists(file)) continue;
    const auto text = engine::readFile(file);
    if (!text) throw std::runtime_error(file.string() + " can't be read");
    try {
      all_ = Json::parse(*text).get<decltype(all_)>();
      break;
    } catch (const Json::exception&) {
      log(file.string() + " is damaged, and is set aside");
      engine::setAside(file);
    }
  }
  for (auto& [address, account] : all_) account.address = Jid(address);
  if (!all_.empty()) save();  // there are two of them again
}

bool Accounts::admits(const Jid& player, const std::string& password) {
  const auto known = all_.find(player.BareJid().Str());
  if (known != all_.end()) {
    const std::string given = hashOf(password, known->second.salt), &kept = known->second.passwordHash;
    return given.size() == kept.size() && CRYPTO_memcmp(given.data(), kept.data(), kept.size()) == 0;
  }
  Account account;
  account.address = player;
  account.name = player.Node();
  account.salt = newSalt();
  account.passwordHash = hashOf(password, account.salt);
  all_[player.BareJid().Str()] = account;
  save();
  return true;
}

Account& Accounts::of(const Jid& player) {
  const auto known = all_.find(player.BareJid().Str());
  if (known == all_.end()) throw Refusal("There is no such player.");
  return known->second;
}

void Accounts::save() try {
  if (folder_.empty()) return;
  std::string text = Json(all_).dump(1, ' ', false, Json::error_handler_t::replace);
  if (text == saved_) return;
  for (const char* name : kFiles) engine::replaceFile(folder_ / name, text, true);
  saved_ = std::move(text);
} catch (const std::exception& failure) {
  log(std::string("The accounts can't be kept: ") + failure.what());
}

}  // namespace carrom::server
