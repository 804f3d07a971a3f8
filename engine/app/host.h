#pragma once

#include <functional>
#include <jni.h>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace engine {

// Connects to the host application, a Java program. Called when Java loads the game's native library. That's also the
// time to look up Java classes, because threads that Java didn't create can't find them.
void setJavaVm(JavaVM* vm);

// Returns the calling thread's JNI environment, or null without a host. If necessary, attaches the thread to the Java
// runtime until the thread ends. Thread-safe.
JNIEnv* hostEnv();

// Returns an empty string for null, since any text from the host may be null.
std::string toText(JNIEnv* env, jstring text);
jstring toHostText(JNIEnv* env, std::string_view text); // broken UTF-8 is skipped

// To be called after each call to the host. If Java has thrown an exception, clears and logs it, and returns true.
bool clearHostException(const char* call);

// A Java class of the host, for calling its static methods. If the host lacks a method, the call is skipped, logged
// once, and returns false, 0 or an empty text. Thread-safe.
//
//     service.call("gameSharePhoto", title, text);
//     auto free = service.call<int64_t>("freeSpace");
class HostClass {
public:
    using Argument = std::variant<int, std::string_view>;
    using Arguments = std::vector<Argument>;
    using Substitute = std::function<void(std::string_view method, const Arguments& arguments)>;

    bool find(const char* name); // looks the class up; works only while Java loads the game's native library
    // For programs without a Java runtime: `hear` gets the calls in place of the Java class.
    void setSubstitute(Substitute hear) { m_substitute = std::move(hear); }

    template <class Result = void, class... Args>
    Result call(const char* method, const Args&... args) const
    {
        if constexpr (std::is_void_v<Result>)
            invoke(method, "V", { args... });
        else if constexpr (std::is_same_v<Result, std::string>)
            return invoke(method, kText, { args... }).text;
        else
            return Result(invoke(method, signature(Result()), { args... }).number);
    }

private:
    struct Answer {
        jlong number = 0;
        std::string text;
    };
    static constexpr const char* kText = "Ljava/lang/String;";
    static const char* signature(bool) { return "Z"; }
    static const char* signature(jint) { return "I"; }
    static const char* signature(jlong) { return "J"; }
    Answer invoke(const char* method, const char* result, const Arguments& arguments) const;

    jclass m_class = nullptr;
    Substitute m_substitute;
};

// The host's Java class for the publisher's pages, device information and the opening video.
HostClass& hostService();

// Opens a web page outside the game. Only http and https are allowed, since addresses come from downloaded tables.
void openUrl(const std::string& url);

}
