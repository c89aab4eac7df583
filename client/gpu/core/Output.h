/*
 * Offers one set of logging calls for sources given as text or as an object; the object forms turn
 * the type into a readable name and pass on to the text forms.
 */
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "client/core/helpers/HelperStackTrace.h"

namespace zantalia::gpu {

// The values index tables of six in the log's code, so a new level needs an entry in each of them.
enum class OutputLevel { Quiet = 0, Trace = 1, Error = 2, Warn = 3, Debug = 4, Info = 5 };

// The GPU side's log. The source of a line is a class name or an object.
class Output {
public:
    static void trace(std::string_view source, std::string_view text);
    static void warn(std::string_view source, std::string_view text, bool fAlert = false);
    // Raises the text as an error in developer mode.
    static void error(std::string_view source, std::string_view text);

    template <class T>
    static void trace(const T* source, std::string_view text) {
        // For a polymorphic class typeid gives the object's actual class, so a base pointer logs
        // the derived name; a null pointer then throws std::bad_typeid.
        trace(readableName(typeid(*source).name()), text);
    }
    template <class T>
    static void warn(const T* source, std::string_view text, bool fAlert = false) {
        warn(readableName(typeid(*source).name()), text, fAlert);
    }
    template <class T>
    static void error(const T* source, std::string_view text) {
        error(readableName(typeid(*source).name()), text);
    }
    // A string literal would otherwise pick the template with T as char and log that type instead
    // of the text.
    static void trace(const char* source, std::string_view text) { trace(std::string_view(source), text); }
    static void warn(const char* source, std::string_view text, bool fAlert = false) {
        warn(std::string_view(source), text, fAlert);
    }
    static void error(const char* source, std::string_view text) { error(std::string_view(source), text); }

    using Delegate = std::function<void(OutputLevel, std::string_view)>;
    static void addDelegate(Delegate delegate);
    // Shows the error box; none: no box.
    static void setErrorDialog(std::function<void(std::string_view)> show);
    static bool fEnableErrorDialog();
    static void setFEnableErrorDialog(bool fEnable);
    static bool fShow(OutputLevel level);
    static void setFShow(OutputLevel level, bool fShow);
    static void reset();
};

}  // namespace zantalia::gpu
