#pragma once
#include "client/core/data_structures/WeakrefBase.h"

namespace zantalia {

// Keeps a value for as long as one of its owners lives.
template <class T>
class Weakref : public WeakrefBase<T> {
public:
    // All owners see the new value.
    void add(const runtime::Shared* objectOwner, T objectValue) { this->_add(objectOwner, std::move(objectValue)); }
    const T& value() { return this->_value(); }
};

}  // namespace zantalia
