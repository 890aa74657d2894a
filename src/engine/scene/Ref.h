#pragma once

#include <type_traits>
#include <typeinfo>
#include <utility>

#include "base/Missing.h"

namespace engine {

// What a Ref can point to. It ends for its references when it is destroyed, some time before its memory goes.
class Referable {
 public:
  Referable() : cell_(new Cell) {}
  virtual ~Referable() {
    expire();
    release(cell_);
  }
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;
  bool exists() const { return cell_->alive; }

 protected:
  void expire() { cell_->alive = false; }

 private:
  template <class T>
  friend class Ref;
  struct Cell {
    int owners = 1;
    bool alive = true;
  };
  static void release(Cell* cell) {
    if (cell && --cell->owners == 0) drop(cell);
  }
  // Apart from its callers: seen together, the compiler takes every copy of a Ref for one of a freed cell.
  [[gnu::noinline]] static void drop(Cell* cell) { delete cell; }
  Cell* cell_;
};

// A weak reference to an object, a component or the like. One whose target was destroyed reads as none, and
// using a none throws `carrom::Missing`. For the main thread only.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target), cell_(target ? target->cell_ : nullptr) { retain(); }
  Ref(T& target) : Ref(&target) {}
  Ref(const Ref& other) : target_(other.target_), cell_(other.cell_) { retain(); }
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
      : target_(other.target_), cell_(other.cell_) {
    retain();
  }
  Ref(Ref&& other) noexcept
      : target_(std::exchange(other.target_, nullptr)), cell_(std::exchange(other.cell_, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(target_, other.target_);
    std::swap(cell_, other.cell_);
    return *this;
  }
  ~Ref() { Referable::release(cell_); }

  T* get() const { return cell_ && cell_->alive ? target_ : nullptr; }
  explicit operator bool() const { return get() != nullptr; }
  T& operator*() const { return *operator->(); }
  T* operator->() const {
    T* target = get();
    if (!target) throw carrom::Missing(typeid(T));
    return target;
  }
  template <class U>
  bool operator==(const Ref<U>& other) const {
    return get() == other.get();
  }
  bool operator==(const T* other) const { return get() == other; }

 private:
  template <class U>
  friend class Ref;
  void retain() {
    if (cell_) ++cell_->owners;
  }
  T* target_ = nullptr;
  Referable::Cell* cell_ = nullptr;
};

}  // namespace engine
