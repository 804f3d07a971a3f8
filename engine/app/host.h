#pragma once

#include <functional>
#include <jni.h>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace engine {

// The connection to the host application, a Java program. Class references are taken while the library loads, since our
// own threads can't look classes up.
void setJavaVm(JavaVM* vm);

// The calling thread's environment; attaches it, and detaches it when it ends. Null without a host. Any thread.
JNIEnv* hostEnv();

// Any text from the host may be null; the result is empty then.
std::string toText(JNIEnv* env, jstring text);
jstring toHostText(JNIEnv* env, std::string_view text); // broken UTF-8 is skipped

// After each call to the host: clears and logs its exception. True when there was one.
bool clearHostException(const char* call);

// A class of the host, for calling its static methods. A call to a method that the host lacks is skipped with one log
// line and returns false, 0 or an empty text. Any thread.
//
//     service.call("gameSharePhoto", title, text);
//     auto free = service.call<int64_t>("freeSpace");
class HostClass {
public:
    using Argument = std::variant<int, std::string_view>;
    using Arguments = std::vector<Argument>;
    using Substitute = std::function<void(std::string_view method, const Arguments& arguments)>;

    bool find(const char* name); // while the library loads
    // For programs without a Java runtime: this receives each call instead of the class.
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

// The host's service class: the publisher's pages, device information, video.
HostClass& hostService();

// Shows a page of the web outside the game. Only http and https: addresses come from downloaded tables.
void openUrl(const std::string& url);

}
