/*
 * Measures elapsed GPU time with a ring of queries: Begin() starts one, and End() closes it and
 * collects finished results, oldest first, keeping the latest.
 */
#include "engine/render/gl/gl_timer.hpp"

void GlTimer::Begin() {
  static const bool canTell = epoxy_is_desktop_gl() || epoxy_has_gl_extension("GL_EXT_disjoint_timer_query");
  // With all four queries still awaiting results, this frame goes unmeasured rather than reusing
  // one.
  if (!canTell || _isRunning || _begun - _read == _queries.size()) return;
  glBeginQuery(GL_TIME_ELAPSED, _queries[_begun++ % _queries.size()]);
  _isRunning = true;
}

void GlTimer::End() {
  if (std::exchange(_isRunning, false)) glEndQuery(GL_TIME_ELAPSED);
  for (; _read < _begun; ++_read) {
    const GLuint query = _queries[_read % _queries.size()];
    GLuint isThere = 0, nanoseconds = 0;
    glGetQueryObjectuiv(query, GL_QUERY_RESULT_AVAILABLE, &isThere);
    if (!isThere) return;
    glGetQueryObjectuiv(query, GL_QUERY_RESULT, &nanoseconds);
    _milliseconds = nanoseconds * 1e-6;
  }
}
