#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "base/Event.h"

namespace carrom {

// A record that tells of its changes: `PropertyChanged` carries the record and the name of the property,
// after the new value has been stored.
class Notifying {
 public:
  Event<const Notifying&, std::string_view> PropertyChanged;

 protected:
  ~Notifying() = default;
};

enum class Tell { Always, OfChanges };

// A value of a notifying record. It is read and written like a plain member; `record.Name()` gives the value
// where the type alone doesn't call for it.
template <class T>
class Property {
 public:
  Property(const Notifying& owner, std::string_view name, Tell tell = Tell::Always, T value = {})
      : owner_(owner), name_(name), tell_(tell), value_(std::move(value)) {}
  Property(const Property&) = delete;

  const T& operator()() const { return value_; }
  const T* operator->() const { return &value_; }
  T* operator->() { return &value_; }  // a change made through it is not told
  operator const T&() const { return value_; }
  operator std::string_view() const requires std::is_same_v<T, std::string> { return value_; }

  Property& operator=(T value) {
    if (tell_ == Tell::OfChanges && value == value_) return *this;
    value_ = std::move(value);
    owner_.PropertyChanged(owner_, name_);
    return *this;
  }
  Property& operator=(const Property& other) { return *this = other.value_; }
  void tell(Tell when) { tell_ = when; }

  friend bool operator==(const Property& a,
                         const T& b) requires(!std::is_arithmetic_v<T>)  // plain numbers compare as they are
  {
    return a.value_ == b;
  }

 private:
  const Notifying& owner_;
  std::string_view name_;
  Tell tell_;
  T value_;
};

}  // namespace carrom
