/*
 * Records that carry values to event handlers through a common base. The plain base serves events
 * with nothing to tell, and templates hold one to ten typed values. From the third on, each record
 * derives from the one with one value less, so a handler that takes the shorter record by
 * reference can be given the longer one. Values are taken by value and moved into place.
 */
#pragma once

#include <utility>

namespace carrom {

// What an event tells its handlers, where that is a record of its own.
struct EventArgsBase {
  // Virtual, so that a record deleted through a pointer to the base also destroys its values.
  virtual ~EventArgsBase() = default;
  static const EventArgsBase Empty;
};
// Defined out here because the type is still incomplete inside its own body; inline lets every
// source file that includes the header share one object.
inline const EventArgsBase EventArgsBase::Empty;

// --- Not reached by any flow: records of one to ten values

template <class T>
struct TypedEventArgs : EventArgsBase {
  // Owned by the record: a handler that wants the value for longer than the record lives must copy
  // it.
  T data;
  explicit TypedEventArgs(T value) : data(std::move(value)) {}
};

// Stands apart from the chain: the record of two values derives from the base directly, so it
// can't be passed where this one is expected.
template <class T>
struct GenericEventArgs1 : EventArgsBase {
  T data_;
  explicit GenericEventArgs1(T value) : data_(std::move(value)) {}
};

// Each record adds one value to the one before.
template <class T1, class T2>
struct GenericEventArgs2 : EventArgsBase {
  // The chain starts here, and the longer records inherit these two members.
  T1 data1_;
  T2 data2_;
  GenericEventArgs2(T1 a, T2 b) : data1_(std::move(a)), data2_(std::move(b)) {}
};

template <class T1, class T2, class T3>
struct GenericEventArgs3 : GenericEventArgs2<T1, T2> {
  T3 data3_;
  // The base takes its values first, then the new member is set; each argument is moved from just
  // once.
  GenericEventArgs3(T1 a, T2 b, T3 c)
      : GenericEventArgs2<T1, T2>(std::move(a), std::move(b)), data3_(std::move(c)) {}
};

template <class T1, class T2, class T3, class T4>
struct GenericEventArgs4 : GenericEventArgs3<T1, T2, T3> {
  T4 data4_;
  // In a template derived from this one, inherited members need "this->" in front, as their base
  // depends on the template's arguments.
  GenericEventArgs4(T1 a, T2 b, T3 c, T4 d)
      : GenericEventArgs3<T1, T2, T3>(std::move(a), std::move(b), std::move(c)), data4_(std::move(d)) {}
};

template <class T1, class T2, class T3, class T4, class T5>
struct GenericEventArgs5 : GenericEventArgs4<T1, T2, T3, T4> {
  T5 data5_;
  GenericEventArgs5(T1 a, T2 b, T3 c, T4 d, T5 e)
      : GenericEventArgs4<T1, T2, T3, T4>(std::move(a), std::move(b), std::move(c), std::move(d)),
        data5_(std::move(e)) {}
};

template <class T1, class T2, class T3, class T4, class T5, class T6>
struct GenericEventArgs6 : GenericEventArgs5<T1, T2, T3, T4, T5> {
  T6 data6_;
  // The arguments are in the order of the members' numbers, so the sixth fills data6_.
  GenericEventArgs6(T1 a, T2 b, T3 c, T4 d, T5 e, T6 f)
      : GenericEventArgs5<T1, T2, T3, T4, T5>(std::move(a), std::move(b), std::move(c), std::move(d),
                                              std::move(e)),
        data6_(std::move(f)) {}
};

template <class T1, class T2, class T3, class T4, class T5, class T6, class T7>
struct GenericEventArgs7 : GenericEventArgs6<T1, T2, T3, T4, T5, T6> {
  T7 data7_;
  GenericEventArgs7(T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g)
      : GenericEventArgs6<T1, T2, T3, T4, T5, T6>(std::move(a), std::move(b), std::move(c), std::move(d),
                                                  std::move(e), std::move(f)),
        data7_(std::move(g)) {}
};

template <class T1, class T2, class T3, class T4, class T5, class T6, class T7, class T8>
struct GenericEventArgs8 : GenericEventArgs7<T1, T2, T3, T4, T5, T6, T7> {
  T8 data8_;
  GenericEventArgs8(T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g, T8 h)
      : GenericEventArgs7<T1, T2, T3, T4, T5, T6, T7>(std::move(a), std::move(b), std::move(c), std::move(d),
                                                      std::move(e), std::move(f), std::move(g)),
        data8_(std::move(h)) {}
};

template <class T1, class T2, class T3, class T4, class T5, class T6, class T7, class T8, class T9>
struct GenericEventArgs9 : GenericEventArgs8<T1, T2, T3, T4, T5, T6, T7, T8> {
  T9 data9_;
  GenericEventArgs9(T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g, T8 h, T9 i)
      : GenericEventArgs8<T1, T2, T3, T4, T5, T6, T7, T8>(std::move(a), std::move(b), std::move(c),
                                                          std::move(d), std::move(e), std::move(f),
                                                          std::move(g), std::move(h)),
        data9_(std::move(i)) {}
};

template <class T1, class T2, class T3, class T4, class T5, class T6, class T7, class T8, class T9, class T10>
struct GenericEventArgs10 : GenericEventArgs9<T1, T2, T3, T4, T5, T6, T7, T8, T9> {
  T10 data10_;
  // Passes nine values down, and each level keeps its last one until two are left for
  // GenericEventArgs2.
  GenericEventArgs10(T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g, T8 h, T9 i, T10 j)
      : GenericEventArgs9<T1, T2, T3, T4, T5, T6, T7, T8, T9>(std::move(a), std::move(b), std::move(c),
                                                              std::move(d), std::move(e), std::move(f),
                                                              std::move(g), std::move(h), std::move(i)),
        data10_(std::move(j)) {}
};

}  // namespace carrom
