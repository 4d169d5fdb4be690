/*
 * Replaces the global new and delete to count each thread's allocations through plain new and, if
 * switched on, to print the call stack of places not seen before.
 */
#include "allocations.h"

#include <execinfo.h>

#include <array>
#include <cstdlib>
#include <new>

static thread_local size_t allocations = 0;
static thread_local bool isPrinting = false;

size_t Allocations() { return allocations; }
void PrintAllocations(bool tell) { isPrinting = tell; }

static void PrintCallStack() {
  // Off while this runs, because an allocation in here would otherwise call it again without end.
  isPrinting = false;
  static std::array<size_t, 4096> known;
  static size_t count = 0;
  std::array<void*, 40> calls;
  const int depth = backtrace(calls.data(), int(calls.size()));
  size_t place = 0;
  for (int i = 0; i < depth; ++i) place = place * 31 + size_t(calls[size_t(i)]);
  // Once 4096 places are known, nothing more is printed.
  bool isNew = count < known.size();
  for (size_t i = 0; i < count && isNew; ++i) isNew = known[i] != place;
  if (isNew) {
    known[count++] = place;
    backtrace_symbols_fd(calls.data() + 2, depth - 2, 2);
  }
  isPrinting = true;
}

void* operator new(size_t size) {
  ++allocations;
  if (isPrinting) PrintCallStack();
  if (void* p = std::malloc(size)) return p;
  throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept { return std::malloc(size); }
void operator delete(void* p) noexcept { std::free(p); }
void operator delete(void* p, size_t) noexcept { std::free(p); }
