#pragma once

#include <stdexcept>

#include "platform/data/args.h"

/// Reads a window's opening arguments one after the other. It is a small value, and each step gives a new one:
///
///     MemoryExtensions::BeginGet(args).GetThenMoveNext(title).GetThenMoveNext(onClose);
class ObjectGetter {
 public:
  ObjectGetter(const Args& memory, int index) : _memory(&memory), _index(index) {}

  template <class T>
  ObjectGetter Get(T& result) const {
    ThrowIfIndexOutOfRange();
    result = _memory->Get<T>(static_cast<size_t>(_index));
    return *this;
  }
  template <class T>
  ObjectGetter GetThenMoveNext(T& result) const {
    return Get(result).MoveTo(_index + 1);
  }
  ObjectGetter Reset() const { return MoveTo(0); }
  ObjectGetter MoveTo(int index) const { return {*_memory, index}; }

  void ThrowIfIndexOutOfRange() const {
    if (static_cast<size_t>(_index) >= _memory->Size()) {
      throw std::out_of_range("Index is out of range of the Memory<object>.");
    }
  }

 private:
  const Args* _memory;
  int _index;
};

namespace MemoryExtensions {

inline ObjectGetter BeginGet(const Args& memory) { return {memory, 0}; }

}  // namespace MemoryExtensions
