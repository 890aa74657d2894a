#include "server/Database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <span>
#include <utility>

#include "base/Log.h"
#include "base/Text.h"
#include "engine/system/Storage.h"

namespace carrom::server {
namespace {

int bind(sqlite3_stmt* statement, int place, const SqlValue& value) {
  if (const auto* number = std::get_if<std::int64_t>(&value.content))
    return sqlite3_bind_int64(statement, place, *number);
  if (const auto* number = std::get_if<double>(&value.content))
    return sqlite3_bind_double(statement, place, *number);
  if (const auto* text = std::get_if<std::string>(&value.content))
    return sqlite3_bind_text64(statement, place, text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8);
  return sqlite3_bind_null(statement, place);
}

SqlValue valueOf(sqlite3_stmt* statement, int column) {
  switch (sqlite3_column_type(statement, column)) {
    case SQLITE_NULL:
      return {};
    case SQLITE_INTEGER:
      return sqlite3_column_int64(statement, column);
    case SQLITE_FLOAT:
      return sqlite3_column_double(statement, column);
    default:
      const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
      return std::string(bytes, bytes + sqlite3_column_bytes(statement, column));
  }
}

template <class T>
T read(const Row& row, std::size_t column) {
  if (row.isNull(column)) return {};
  if (const T* value = std::get_if<T>(&row.columns[column].content)) return *value;
  throw DatabaseError("column " + std::to_string(column) + " is of another kind");
}

// Marks these bytes of a database as needing no write-ahead log, without which they can't be read in memory.
bool isSound(std::span<char> copy) {
  constexpr std::size_t kHeader = 100, kWriteVersion = 18, kReadVersion = 19;
  if (copy.size() < kHeader) return false;
  copy[kWriteVersion] = copy[kReadVersion] = 1;
  sqlite3* memory = nullptr;
  const int opened = sqlite3_open(":memory:", &memory);
  const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> closing(memory, sqlite3_close);
  const auto size = std::ssize(copy);
  const auto objects = [](void*, int, char** row, char**) -> int {
    return !row[0] || std::string_view(row[0]) != "ok";
  };
  return opened == SQLITE_OK &&
         sqlite3_deserialize(memory, "main", reinterpret_cast<unsigned char*>(copy.data()), size, size,
                             SQLITE_DESERIALIZE_READONLY) == SQLITE_OK &&
         sqlite3_exec(memory, "PRAGMA integrity_check(1)", objects, nullptr, nullptr) == SQLITE_OK;
}

// An older one makes room, with its log.
std::string placeForDamaged(const std::filesystem::path& file) {
  const std::string place = file.string() + ".damaged";
  for (const char* end : {"-wal", ""}) std::filesystem::remove(place + end);
  return place;
}

// By a link, which takes no room; but not every disk has them. The file itself stays until another replaces it.
void keepDamaged(const std::filesystem::path& file) {
  const std::string kept = placeForDamaged(file);
  std::error_code failure;
  std::filesystem::create_hard_link(file, kept, failure);
  if (failure) std::filesystem::copy_file(file, kept);
}

}  // namespace

std::int64_t Row::number(std::size_t column) const { return read<std::int64_t>(*this, column); }
std::string Row::text(std::size_t column) const { return read<std::string>(*this, column); }
double Row::decimal(std::size_t column) const {
  const auto* whole = std::get_if<std::int64_t>(&columns.at(column).content);
  return whole ? static_cast<double>(*whole) : read<double>(*this, column);
}

void Database::Close::operator()(sqlite3* connection) const { sqlite3_close(connection); }
void Database::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::filesystem::path& file) : spare_(file.empty() ? "" : file.string() + ".spare") {
  const bool hadLog = std::filesystem::exists(file.string() + "-wal");  // it was not closed
  if (!open(file) && !rebuild(file, true) && (hasSoundSpare() || !rebuild(file, false)))
    recover(file, true);
  else if (std::filesystem::exists(spare_) && number("SELECT count(*) FROM sqlite_schema") == 0)
    recover(file, false);
  else if (isOlderThanSpare() && hasSoundSpare())
    hadLog ? recover(file, true) : setSpareAside(file);
  run("CREATE TABLE IF NOT EXISTS versions (subject TEXT PRIMARY KEY, version INTEGER NOT NULL)");
}

Database::~Database() {
  if (sparing_.valid()) sparing_.wait();
  try {
    keepSpare();
  } catch (const std::exception& failure) {
    log(std::string("Game service: ") + failure.what());
  }
}

void Database::close(bool leavingLog) {
  if (leavingLog) sqlite3_db_config(connection_.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
  prepared_.clear();
  connection_.reset();
}

bool Database::hasSoundSpare() const {
  auto copy = engine::readFile(spare_);
  return copy && isSound(*copy);
}

// SQLite takes the damaged end of a write-ahead log for something that was never written. So the user version
// counts the spare copies.
bool Database::isOlderThanSpare() {
  if (!std::filesystem::exists(spare_)) return false;
  try {
    run("ATTACH ? AS spare", spare_.string());
    const bool isOlder = number("PRAGMA main.user_version") < number("PRAGMA spare.user_version");
    run("DETACH spare");
    return isOlder;
  } catch (const DatabaseError&) {  // the damaged one is the spare copy
    return false;
  }
}

// A file that was closed has lost nothing: somebody has put it in the place of the one that was copied.
void Database::setSpareAside(const std::filesystem::path& file) {
  const std::string kept = spare_.string() + ".other";
  std::filesystem::rename(spare_, kept);
  log(file.string() + " isn't the file that its spare copy was made of; that is kept as " +
      std::filesystem::path(kept).filename().string());
}

void Database::setUserVersion(std::int64_t version) {
  check(sqlite3_exec(connection_.get(), ("PRAGMA main.user_version = " + std::to_string(version)).c_str(),
                     nullptr, nullptr, nullptr));
}

// An index may be so damaged that it can't even be emptied. So the rows are copied past all indexes. One that
// doesn't fit, or has no key, tells of a damaged table. Until the copy takes its place, the file is as it was.
bool Database::rebuild(const std::filesystem::path& file, bool whole) {
  close(true);
  std::string copy;
  try {
    open({});
    run("PRAGMA foreign_keys = OFF");  // the tables come in any order
    run("ATTACH ? AS old", file.string());
    setUserVersion(number("PRAGMA old.user_version"));
    // A table without rowids is its first index; all others read past theirs.
    const auto made = rows(R"(
      SELECT sql, name, CASE WHEN type <> 'table' THEN NULL WHEN sql LIKE '%WITHOUT ROWID'
        THEN 'INDEXED BY sqlite_autoindex_' || name || '_1' ELSE 'NOT INDEXED' END
      FROM old.sqlite_schema WHERE name NOT LIKE 'sqlite_%' ORDER BY rowid)");
    for (const Row& one : made) run(one.text(0));
    for (const Row& one : made) {
      if (one.isNull(2)) continue;  // without a condition the indexes would be copied as they are
      const std::string name = one.text(1);
      run(fill("INSERT {2} INTO main.{0} SELECT * FROM old.{0} {1} WHERE true",
               {name, one.text(2), whole ? "" : "OR IGNORE"}));
      if (!whole) continue;
      for (const Row& key : rows("SELECT name FROM pragma_table_info(?) WHERE pk > 0", name))
        if (row(fill("SELECT 1 FROM main.{0} WHERE {1} IS NULL", {name, key.text(0)}))) return false;
    }
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, decltype(&sqlite3_free)> pages(
        sqlite3_serialize(connection_.get(), "main", &size, 0), sqlite3_free);
    if (!pages) return false;
    copy.assign(reinterpret_cast<const char*>(pages.get()), static_cast<std::size_t>(size));
  } catch (const DatabaseError&) {
    return false;
  }
  close(false);
  if (std::filesystem::exists(file.string() + "-wal"))  // it would be played into the copy
    throw DatabaseError(file.string() + " can't be written");
  keepDamaged(file);
  engine::replaceFile(file, copy, true);
  log(file.string() + " is damaged, and " +
      (whole ? "its indexes are made anew" : "rows that can't be read are left out") + "; it is kept as " +
      file.filename().string() + ".damaged");
  return open(file);
}

// If it is broken off, the next start finds no file, and takes the spare copy. So the log, without which the file
// would only seem older, goes last.
void Database::recover(const std::filesystem::path& file, bool damaged) {
  close(damaged);
  const std::string kept = damaged ? placeForDamaged(file) : "";
  for (const char* end : {"", "-wal"})
    if (damaged && std::filesystem::exists(file.string() + end))
      std::filesystem::rename(file.string() + end, kept + end);

  auto copy = engine::readFile(spare_);
  const bool restored = copy && isSound(*copy);
  if (restored)
    engine::replaceFile(file, *copy, true);
  else if (std::filesystem::exists(spare_))
    engine::setAside(spare_);
  log(file.string() +
      (damaged ? " is damaged: it is kept as " + file.filename().string() + ".damaged"
               : " is missing or empty") +
      (restored ? ", and the service goes on from its spare copy, which may lack the last minute of play"
                : ", and the service begins with new accounts"));
  if (!open(file)) throw DatabaseError(file.string() + " can't be made anew");
}

void Database::keepSpare() {
  if (sparing_.valid()) {
    if (sparing_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    spared_ = sparing_.get();
  }
  const std::int64_t changed = sqlite3_total_changes64(connection_.get());
  if (spare_.empty() || changed == spared_) return;
  setUserVersion(number("PRAGMA main.user_version") + 1);
  sqlite3_int64 size = 0;
  std::unique_ptr<unsigned char, decltype(&sqlite3_free)> pages(
      sqlite3_serialize(connection_.get(), "main", &size, 0), sqlite3_free);
  sparing_ =
      std::async(std::launch::async, [pages = std::move(pages), size, changed, spare = spare_]() mutable {
        try {
          const auto own = std::move(pages);
          const std::span copy(reinterpret_cast<char*>(own.get()), own ? static_cast<std::size_t>(size) : 0);
          if (!isSound(copy)) throw DatabaseError("the database is damaged");
          engine::replaceFile(spare, {copy.data(), copy.size()}, true);
          return changed;
        } catch (const std::exception& failure) {
          log(spare.string() + " isn't renewed: " + failure.what());
          return std::int64_t{-1};
        }
      });
}

bool Database::open(const std::filesystem::path& file) {
  if (!file.empty() && !std::filesystem::exists(file)) {  // its journal gets the same rights
    std::filesystem::create_directories(std::filesystem::absolute(file).parent_path());
    ::close(::open(file.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600));
  }
  sqlite3* opened = nullptr;
  const int result =
      sqlite3_open_v2(file.empty() ? ":memory:" : file.c_str(), &opened, SQLITE_OPEN_READWRITE, nullptr);
  connection_.reset(opened);
  check(result);
  try {
    // One process has the file, so nothing is shared, and it can be read even where no byte is left to write.
    for (const char* pragma : {"PRAGMA locking_mode = EXCLUSIVE", "PRAGMA journal_mode = WAL",
                               "PRAGMA synchronous = FULL", "PRAGMA foreign_keys = ON"})
      run(pragma);
    return row("PRAGMA integrity_check(1)").value().text(0) == "ok";
  } catch (const DatabaseError&) {
    const int why = sqlite3_errcode(opened);
    if (why == SQLITE_CORRUPT || why == SQLITE_NOTADB) return false;
    throw;
  }
}

std::size_t Database::stepsFound(const std::vector<const char*>& steps) {
  Database example;
  for (std::size_t found = 0; found < steps.size(); ++found) {
    if (sqlite3_exec(example.connection_.get(), steps[found], nullptr, nullptr, nullptr) != SQLITE_OK)
      return found;
    for (const Row& one : example.rows("SELECT made.name, has.name FROM sqlite_schema AS made, "
                                       "pragma_table_info(made.name) AS has WHERE made.type = 'table'"))
      if (!row("SELECT 1 FROM pragma_table_info(?) WHERE name = ?", one.text(0), one.text(1))) return found;
  }
  return steps.size();
}

void Database::migrate(std::string_view subject, const std::vector<const char*>& steps) {
  const auto version = row("SELECT version FROM versions WHERE subject = ?", subject);
  const std::size_t done = version ? static_cast<std::size_t>(version->number(0)) : stepsFound(steps);
  if (done > steps.size())
    throw DatabaseError("the tables of '" + std::string(subject) + "' are those of a newer service");
  if (version && done == steps.size()) return;
  transaction([&] {
    for (std::size_t step = done; step < steps.size(); ++step)
      check(sqlite3_exec(connection_.get(), steps[step], nullptr, nullptr, nullptr));
    run("REPLACE INTO versions VALUES (?, ?)", subject, steps.size());
  });
}

std::vector<Row> Database::query(std::string_view sql, const std::vector<SqlValue>& values) {
  // Some failures end the whole transaction. Who has caught one must not go on writing outside of it.
  if (depth_ > 0 && sqlite3_get_autocommit(connection_.get()))
    throw DatabaseError("the transaction has failed");
  auto known = prepared_.find(sql);
  if (known == prepared_.end()) {
    sqlite3_stmt* made = nullptr;
    check(sqlite3_prepare_v2(connection_.get(), sql.data(), static_cast<int>(sql.size()), &made, nullptr));
    known = prepared_.emplace(sql, made).first;
  }
  const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_reset)> running(known->second.get(), sqlite3_reset);
  sqlite3_stmt* statement = running.get();
  if (std::cmp_not_equal(sqlite3_bind_parameter_count(statement), values.size()))
    throw DatabaseError("the values don't fit: " + std::string(sql));
  int place = 0;
  for (const SqlValue& value : values) check(bind(statement, ++place, value));

  std::vector<Row> found;
  int result = 0;
  while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
    auto& columns = found.emplace_back().columns;
    const int count = sqlite3_column_count(statement);
    columns.reserve(static_cast<std::size_t>(count));
    for (int column = 0; column < count; ++column) columns.push_back(valueOf(statement, column));
  }
  check(result);
  return found;
}

void Database::check(int result) const {
  if (result != SQLITE_OK && result != SQLITE_DONE) throw DatabaseError(sqlite3_errmsg(connection_.get()));
}

int Database::changes() const { return sqlite3_changes(connection_.get()); }

void Database::transaction(const std::function<void()>& work) {
  const std::size_t callsBefore = afterCommit_.size();
  run("SAVEPOINT work");
  ++depth_;
  try {
    work();
    run("RELEASE work");
  } catch (...) {
    afterCommit_.resize(callsBefore);
    sqlite3_exec(connection_.get(), --depth_ == 0 ? "ROLLBACK" : "ROLLBACK TO work; RELEASE work", nullptr,
                 nullptr, nullptr);
    throw;
  }
  if (--depth_ > 0) return;
  for (const auto& call : std::exchange(afterCommit_, {})) {
    try {
      call();
    } catch (const std::exception& failure) {  // what is committed must not look as if it had failed
      log(std::string("Game service: ") + failure.what());
    }
  }
}

void Database::afterCommit(std::function<void()> call) {
  depth_ == 0 ? call() : afterCommit_.push_back(std::move(call));
}

}  // namespace carrom::server
