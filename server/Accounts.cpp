/*
 * Keeps players' accounts and pictures in SQLite, and checks passwords against salted PBKDF2
 * hashes. Construction creates the tables first, then moves accounts out of old JSON files if a
 * folder is given. A first login inserts a row through `add`, which leaves the game values to
 * `write`; `change` later edits a copy of the row and stores it through the same `write`. Salts,
 * hashes and pictures have queries of their own and stay out of `Account`.
 */
#include "server/Accounts.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <nlohmann/json.hpp>

#include "base/Text.h"
#include "engine/system/Storage.h"
#include "server/GameService.h"

namespace carrom::server {

// A key that is missing in the JSON leaves the member at its default, so an old entry without
// `money` gets 10000. `address` isn't listed: `takeOver` sets it from the entry's key.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Account, name, isOpponent, money, gems, xp, wins, losses,
                                                winStreak, potted, avatar)

namespace {

using Json = nlohmann::json;

constexpr const char* kTables = R"(
  CREATE TABLE accounts (
    address TEXT PRIMARY KEY, node TEXT NOT NULL, salt TEXT NOT NULL, passwordHash TEXT NOT NULL,
    name TEXT, isOpponent INTEGER, money INTEGER, gems INTEGER, xp INTEGER,
    wins INTEGER, losses INTEGER, winStreak INTEGER, potted INTEGER, avatar TEXT);
  CREATE INDEX accountsByNode ON accounts (node);
  CREATE INDEX personsByMoney ON accounts (money DESC, address, isOpponent) WHERE NOT isOpponent;
  CREATE TABLE pictures (player TEXT PRIMARY KEY REFERENCES accounts, picture TEXT NOT NULL);
)";
constexpr const char* kOldFiles[] = {"accounts.json", "accounts.spare.json"};  // the newer one first
// Rows keep neither the rounds nor the size, so another number here would make the stored hashes
// fail to match.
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

// The Base64 text itself is the salt that is hashed and stored; it isn't decoded again.
std::string newSalt() {
  std::string salt(kSaltBytes, '\0');
  if (RAND_bytes(bytesOf(salt), kSaltBytes) != 1) throw std::runtime_error("there are no random bytes");
  return toBase64(salt);
}

}  // namespace

Accounts::Accounts(Database& database, const std::filesystem::path& folder) : database_(database) {
  database_.migrate("accounts", {kTables});
  if (!folder.empty()) takeOver(folder);
}

// The files go only behind the commit. A start that finds them again leaves the accounts as they are.
void Accounts::takeOver(const std::filesystem::path& folder) {
  for (const char* name : kOldFiles) {
    const auto file = folder / name;
    if (!std::filesystem::exists(file)) continue;
    const auto text = engine::readFile(file);
    if (!text) throw std::runtime_error(file.string() + " can't be read");
    try {
      database_.transaction([&] {
        for (const auto& [address, old] : Json::parse(*text).get<std::map<std::string, Json>>()) {
          auto account = old.get<Account>();
          account.address = Jid(address);
          // An address that is already there is skipped, so the newer file wins over the spare
          // one, and a row in the database over both.
          if (!isPlayerAddress(account.address) || find(account.address)) continue;
          // The account goes first, since a picture refers to its row and foreign keys are
          // enforced.
          add(account, old.value("salt", ""), old.value("passwordHash", ""));
          setPicture(account.address, old.value("picture", ""));
        }
      });
      std::filesystem::remove(file);
    } catch (const Json::exception&) {
      // Bad JSON, even in one late entry, has rolled back the whole file's transaction by now.
      // Other exceptions pass through and leave the file in its place.
      engine::setAside(file);
    }
  }
}

bool Accounts::admits(const Jid& player, const std::string& password) {
  if (const auto known =
          database_.row("SELECT salt, passwordHash FROM accounts WHERE address = ?", keyOf(player))) {
    const std::string given = hashOf(password, known->text(0)), kept = known->text(1);
    // CRYPTO_memcmp reads the same length from both, so the sizes are compared first; its time
    // doesn't tell where they differ.
    return given.size() == kept.size() && CRYPTO_memcmp(given.data(), kept.data(), kept.size()) == 0;
  }
  if (!where("node = ?", player.Node()).empty()) return false;
  Account account;
  account.address = player.BareJid();
  account.name = player.Node();
  const std::string salt = newSalt();
  database_.transaction([&] { add(account, salt, hashOf(password, salt)); });
  return true;
}

std::optional<Account> Accounts::find(const Jid& player) const {
  auto found = where("address = ?", keyOf(player));
  return found.empty() ? std::nullopt : std::optional(std::move(found.front()));
}

Account Accounts::of(const Jid& player) const {
  auto known = find(player);
  if (!known) throw Refusal("There is no such player.");
  return std::move(*known);
}

// `edit` works on a copy: if it throws, nothing is written. It must leave `address` alone, by
// which `write` finds the row, and a nested change of the same player would be overwritten.
void Accounts::change(const Jid& player, const std::function<void(Account&)>& edit) {
  Account account = of(player);
  edit(account);
  write(account);
}

std::string Accounts::picture(const Jid& player) const {
  const auto kept = database_.row("SELECT picture FROM pictures WHERE player = ?", keyOf(player));
  return kept ? kept->text(0) : "";
}

void Accounts::setPicture(const Jid& player, const std::string& picture) {
  database_.run("REPLACE INTO pictures VALUES (?, ?)", keyOf(player), picture);
}

// The column numbers follow `kSelect` and the order of fields in `Account`; a new field has to go
// into both, here and into `write`.
std::vector<Account> Accounts::read(const std::vector<Row>& rows) {
  std::vector<Account> all;
  for (const Row& row : rows)
    all.push_back({Jid(row.text(0)), row.text(1), row.number(2) != 0, row.number(3), row.integer(4),
                   row.number(5), row.integer(6), row.integer(7), row.integer(8), row.integer(9),
                   row.text(10)});
  return all;
}

void Accounts::add(const Account& account, const std::string& salt, const std::string& passwordHash) {
  database_.run("INSERT INTO accounts (address, node, salt, passwordHash) VALUES (?, ?, ?, ?)",
                keyOf(account.address), account.address.Node(), salt, passwordHash);
  write(account);
}

void Accounts::write(const Account& account) {
  database_.run(
      "UPDATE accounts SET (name, isOpponent, money, gems, xp, wins, losses, winStreak, potted, avatar) = "
      "(?, ?, ?, ?, ?, ?, ?, ?, ?, ?) WHERE address = ?",
      account.name, account.isOpponent, account.money, account.gems, account.xp, account.wins, account.losses,
      account.winStreak, account.potted, account.avatar, keyOf(account.address));
}

}  // namespace carrom::server
