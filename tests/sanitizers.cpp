// Suppressions for what the sanitizers find inside the system's sound server and graphics libraries.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() { return "race:pa_mutex_lock\nrace:swrast_dri.so\n"; }
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium\n"; }
