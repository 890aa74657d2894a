#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

namespace carrom {

std::string nameOf(const std::type_info& type);  // as it stands in the source

// Thrown where something that isn't there is used: an ended object, an absent record.
class Missing : public std::runtime_error {
 public:
  explicit Missing(const std::type_info& type);
};

// A shared record, or none. Using a none throws.
template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Handle(std::shared_ptr<U> record) : record_(std::move(record)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Handle(const Handle<U>& other) : record_(other.shared()) {}

  T& operator*() const { return *operator->(); }
  T* operator->() const {
    if (!record_) throw Missing(typeid(T));
    return record_.get();
  }
  T* get() const { return record_.get(); }
  const std::shared_ptr<T>& shared() const { return record_; }
  explicit operator bool() const { return record_ != nullptr; }
  template <class U>
  bool operator==(const Handle<U>& other) const {
    return record_ == other.shared();
  }

 private:
  std::shared_ptr<T> record_;
};

// A list of records that others hold on to as well.
template <class T>
using Handles = std::vector<Handle<T>>;

template <class T, class... Args>
Handle<T> make(Args&&... args) {
  return std::make_shared<T>(std::forward<Args>(args)...);
}

}  // namespace carrom
