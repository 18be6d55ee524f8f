// Tokens that cancel waits.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/core/guarded.hpp"
#include "engine/core/shared.hpp"

// A wait that is given a token ends early when the token is cancelled. A token is made from a CancelSource or from any
// entity, whose death cancels it: pass `this` to wait only while this object lives. An empty token is never cancelled.
class CancelToken {
 protected:
  struct Source : Counted {
    std::vector<CancelToken> Links;
    bool On = false;
    bool Asked() { return On = On || std::ranges::any_of(Links, &CancelToken::Cancelled); }
  };
  Ref<const Entity> _life;
  Rc<Source> _source;

 public:
  CancelToken(const Entity* life = nullptr) : _life(life) {}
  template <class T> CancelToken(Ref<T> life) : _life(life) {}
  bool Cancelled() const { return (_life.Id() && !_life) || (_source && _source->Asked()); }
  explicit operator bool() const { return _source || _life.Id(); }
  friend bool operator==(const CancelToken&, const CancelToken&) = default;
};

// A token that code cancels by a call. A default-constructed source is empty, and cancelling it does nothing.
struct CancelSource : CancelToken {
  static CancelSource New() { return Linked(); }
  template <class... T> static CancelSource Linked(const T&... to) {  // cancelled with any of these tokens
    CancelSource c;
    c._source = new Source{{}, {CancelToken(to)...}};
    return c;
  }
  void Cancel() const {
    if (_source) _source->On = true;
  }
  CancelToken Token() const { return *this; }
};
