// Settings of the sanitizers for programs that start a Java runtime. Such programs must link this file.

#ifdef __SANITIZE_ADDRESS__

#define OURS extern "C" __attribute__((visibility("default"), used))

// Some memory faults are part of how the Java runtime works, so the first two options leave them to its own handler.
// The last option stops the sanitizer from guessing where libraries keep their thread-local variables, because a wrong
// guess may crash the leak check.
OURS const char* __asan_default_options()
{
    return "handle_segv=0:allow_user_segv_handler=1:intercept_tls_get_addr=0";
}

// Adds the call stack to each report.
OURS const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

// Memory that only Java objects hold looks like a leak. The graphics driver leaks a few bytes when it shuts down.
OURS const char* __lsan_default_suppressions()
{
    return "leak:libjvm.so\nleak:libzip.so\nleak:_dri.so\nleak:libgallium\n";
}

OURS const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

// Replaces the system's function, so that libraries stay loaded. Leaks are suppressed by the name of the library that
// caused them, and the leak check doesn't know this name once the library is unloaded.
OURS int dlclose(void*)
{
    return 0;
}

#endif
