#pragma once
// Converts the server's records to texts for the log. None of these texts contains a token or a PIN.
#include "endpoints/auth_backend.hpp"
#include "endpoints/chat_backend.hpp"
#include "endpoints/match_backend.hpp"
#include "endpoints/season_backend.hpp"
#include "foundation/text_tools.hpp"

std::string ToText(RequestError::ErrorType type);
std::string ToText(const RequestError& error);
std::string ToText(const TokenData& token);
std::string ToText(const ResponseUserDocument& user);
std::string ToText(const BaseResponse& answer);
std::string ToText(const LoginResponse& answer);
std::string ToText(const GetScoreResponse& answer);

std::string ToText(const MatchUser& user);
std::string ToText(const Match& match);
std::string ToText(const MilitaryRank& rank);
std::string ToText(const FindMatchResponse& answer);
std::string ToText(const FinishMatchResponse& answer);
std::string ToText(const MatchResultResponse& answer);
std::string ToText(const GetGameDataResponse& answer);
std::string ToText(const GetMilitaryRanksResponse& answer);

std::string ToText(const Season& season);
std::string ToText(const Rank& rank);
std::string ToText(const SeasonResponse& answer);
std::string ToText(const GetRankResponse& answer);
std::string ToText(const GetRanksResponse& answer);

std::string ToText(const ChatServer& server);
std::string ToText(const ChatRoom& room);
std::string ToText(const ChatMessage& message);
std::string ToText(const GetChatConfigResponse& answer);
std::string ToText(const ChatMessages& answer);
