// What a Java runtime needs from the sanitizers; programs that start one link this file.

#ifdef __SANITIZE_ADDRESS__

#define OURS extern "C" __attribute__((visibility("default"), used))

// The runtime handles its own memory faults, and uses them. The sanitizer guesses where loaded libraries keep their
// threads' variables, now and then wrongly, and its search for leaks dies there.
OURS const char* __asan_default_options()
{
    return "handle_segv=0:allow_user_segv_handler=1:intercept_tls_get_addr=0";
}

// Not only where the fault is, but who led there
OURS const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

// What only Java objects hold looks like a leak. The graphics driver forgets a few bytes at its end.
OURS const char* __lsan_default_suppressions()
{
    return "leak:libjvm.so\nleak:libzip.so\nleak:_dri.so\nleak:libgallium\n";
}

OURS const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

// Suppressions go by the names of libraries, so these stay loaded until leaks are looked for.
OURS int dlclose(void*)
{
    return 0;
}

#endif
