#pragma once
#include <boost/describe/enum.hpp>
#include <map>
#include <string>

#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(AttributionEnvironment, Sandbox, Production)
BOOST_DEFINE_ENUM_CLASS(AttributionLogLevel, Verbose, Info, Error, Suppress)

struct AttributionSettings {
    std::string AppToken;
    std::vector<long> AppSecret;
    AttributionEnvironment Environment = AttributionEnvironment::Sandbox;
    AttributionLogLevel LogLevel = AttributionLogLevel::Info;
    Callback<std::string> Log = {};
    std::map<std::string, std::string> StandingParameters = {};  // sent with every report
};

struct AttributionEvent {
    std::string Name;  // for the log; the service identifies the event by its token
    std::string Token;
    std::map<std::string, std::string> Parameters = {};
    double Revenue = 0;
    std::string Currency = {};  // empty without revenue
    std::string TransactionId = {};
};

// The service that tells the publisher which advertisement has brought a player, and how far this player gets.
class Attribution {
public:
    virtual ~Attribution() = default;

    virtual void Start(const AttributionSettings& settings) = 0;
    virtual void Send(const AttributionEvent& event) = 0;
};

}
