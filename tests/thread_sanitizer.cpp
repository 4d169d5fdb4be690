// For each test under the thread sanitizer: what the system's sound server and graphics do with their threads is not
// ours to mend.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() { return "race:pa_mutex_lock\nrace:swrast_dri.so\n"; }
