/*
 * Payloads for messages between threads, handled through a common base. A typed record holds one
 * value; the numbered ones hold up to six, each deriving from the one before it. Values are moved
 * in, so the sender needn't keep them.
 */
#pragma once

#include <utility>

namespace carrom {

// What travels with a message from one thread to another. It owns its data.
struct MessageData {
  // Lets the receiver delete a payload through the base without knowing its type.
  virtual ~MessageData() = default;
};

template <class T>
struct TypedMessageData : MessageData {
  // A pointer or a view in here is owned only as such; what it refers to must outlive the message.
  T data;
  explicit TypedMessageData(T value) : data(std::move(value)) {}
};

// --- Not reached by any flow

// Payloads of one to six values; each adds one to the record before.
template <class T1>
struct GenericMessage1 : MessageData {
  // Here the chain starts with the single value, so even the longest payload can be read as a
  // GenericMessage1.
  T1 Data;
  explicit GenericMessage1(T1 a) : Data(std::move(a)) {}
};

template <class T1, class T2>
struct GenericMessage2 : GenericMessage1<T1> {
  T2 Data2;
  GenericMessage2(T1 a, T2 b) : GenericMessage1<T1>(std::move(a)), Data2(std::move(b)) {}
};

template <class T1, class T2, class T3>
struct GenericMessage3 : GenericMessage2<T1, T2> {
  T3 Data3;
  GenericMessage3(T1 a, T2 b, T3 c)
      : GenericMessage2<T1, T2>(std::move(a), std::move(b)), Data3(std::move(c)) {}
};

template <class T1, class T2, class T3, class T4>
struct GenericMessage4 : GenericMessage3<T1, T2, T3> {
  T4 Data4;
  GenericMessage4(T1 a, T2 b, T3 c, T4 d)
      : GenericMessage3<T1, T2, T3>(std::move(a), std::move(b), std::move(c)), Data4(std::move(d)) {}
};

template <class T1, class T2, class T3, class T4, class T5>
struct GenericMessage5 : GenericMessage4<T1, T2, T3, T4> {
  T5 Data5;
  GenericMessage5(T1 a, T2 b, T3 c, T4 d, T5 e)
      : GenericMessage4<T1, T2, T3, T4>(std::move(a), std::move(b), std::move(c), std::move(d)),
        Data5(std::move(e)) {}
};

template <class T1, class T2, class T3, class T4, class T5, class T6>
struct GenericMessage6 : GenericMessage5<T1, T2, T3, T4, T5> {
  T6 Data6;
  // The first five go to the base, which is complete before Data6 is set.
  GenericMessage6(T1 a, T2 b, T3 c, T4 d, T5 e, T6 f)
      : GenericMessage5<T1, T2, T3, T4, T5>(std::move(a), std::move(b), std::move(c), std::move(d),
                                            std::move(e)),
        Data6(std::move(f)) {}
};

}  // namespace carrom
