# Compiles for a phone's processor with clang and Android's headers from Debian's packages. ZQ_PHONE names the
# processor, such as aarch64-linux-gnu. Nothing is linked, so all other headers can be the desktop's. Only SDL's headers
# need a setting, which keeps them from using the desktop's processor instructions.
set(CMAKE_C_COMPILER clang-${ZQ_CLANG})
set(CMAKE_CXX_COMPILER clang++-${ZQ_CLANG})
set(here ${CMAKE_HOST_SYSTEM_PROCESSOR}-linux-gnu)
string(JOIN " " CMAKE_CXX_FLAGS_INIT --target=${ZQ_PHONE} -stdlib=libc++ -D__ANDROID__ -DSDL_DISABLE_IMMINTRIN_H
    -I/usr/include/android/nativehelper -isystem /usr/include/android
    -idirafter /usr/${ZQ_PHONE}/include -idirafter /usr/include/${here})
set(CMAKE_C_FLAGS_INIT ${CMAKE_CXX_FLAGS_INIT})
set(CMAKE_SYSTEM_LIBRARY_PATH /usr/lib/${here})
set(CMAKE_TRY_COMPILE_TARGET_TYPE STATIC_LIBRARY)
set(CMAKE_TRY_COMPILE_PLATFORM_VARIABLES ZQ_PHONE ZQ_CLANG)
