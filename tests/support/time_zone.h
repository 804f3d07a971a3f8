#pragma once

#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

// One time zone with summer time, and one without.
constexpr const char *kBerlin = "CET-1CEST,M3.5.0,M10.5.0/3", *kShanghai = "CST-8";

// Changes the program's time zone until this object is destroyed.
class TimeZone {
public:
    explicit TimeZone(const char* zone)
        : m_before(std::getenv("TZ") ? std::optional<std::string>(std::getenv("TZ")) : std::nullopt)
    {
        setenv("TZ", zone, 1);
        tzset();
    }
    ~TimeZone()
    {
        m_before ? setenv("TZ", m_before->c_str(), 1) : unsetenv("TZ");
        tzset();
    }
    TimeZone(const TimeZone&) = delete;
    TimeZone& operator=(const TimeZone&) = delete;

private:
    const std::optional<std::string> m_before;
};
