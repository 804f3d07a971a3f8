// What a Java runtime needs from the sanitizers; programs that start one link this file.

#ifdef __SANITIZE_ADDRESS__

#define OURS extern "C" __attribute__((visibility("default"), used))

// The Java runtime uses memory faults, and handles them itself. The sanitizer has to guess where loaded libraries keep
// their thread-local variables. A wrong guess makes its leak check crash now and then.
OURS const char* __asan_default_options()
{
    return "handle_segv=0:allow_user_segv_handler=1:intercept_tls_get_addr=0";
}

// Reports the call stack as well as the place of the fault
OURS const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

// Memory that only Java objects hold looks like a leak. The graphics driver leaks a few bytes at its end.
OURS const char* __lsan_default_suppressions()
{
    return "leak:libjvm.so\nleak:libzip.so\nleak:_dri.so\nleak:libgallium\n";
}

OURS const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

// Suppressions match by the names of libraries, so these stay loaded until the leak check.
OURS int dlclose(void*)
{
    return 0;
}

#endif
