/*
 * Lets a caller write ToText(record) for whatever record it has and leaves the choice of function
 * to overload resolution. For a type derived from BaseResponse without an overload of its own, the
 * deleted template matches better than the conversion to the base, so the build stops there. A new
 * kind of answer therefore needs a declaration here and a definition in the source file.
 */
#pragma once
// Converts the server's records to texts for the log. None of these texts contains a token or a PIN.
#include "endpoints/auth_backend.hpp"
#include "endpoints/chat_backend.hpp"
#include "endpoints/match_backend.hpp"
#include "endpoints/save_game_service.hpp"
#include "endpoints/season_backend.hpp"
#include "foundation/text_tools.hpp"
#include "modules/admin_service.hpp"

// An answer needs a text of its own. Without this line it would get that of its base.
template <std::derived_from<BaseResponse> Answer> std::string ToText(const Answer& answer) = delete;

std::string ToText(RequestError::ErrorType type);
std::string ToText(const RequestError& error);
std::string ToText(const TokenData& token);
std::string ToText(const ResponseUserDocument& user);
// Serves BaseResponse itself. The deleted template fits that type equally well, as
// std::derived_from also holds for a class and itself, but a plain function wins over a template
// on a tie.
std::string ToText(const BaseResponse& answer);
std::string ToText(const LoginResponse& answer);
std::string ToText(const GetPinResponse& answer);
std::string ToText(const GetProfileResponse& answer);
std::string ToText(const GetCompleteUserProfileResponse& answer);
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

std::string ToText(const SaveGameResponse& answer);
std::string ToText(const UpdateSaveGameResponse& answer);
// Defined in the header because it is a template over the type of the save. It is more specialised
// than the deleted template and so is chosen over it. The save's content stays out of the text,
// which only says whether there is one.
template <class T> std::string ToText(const GetSaveGameResponse<T>& answer) {
    return Format("GetSaveGameResponse - key {0} - {1}", answer.key, answer.saveGame ? "found" : "nothing is stored");
}

std::string ToText(const DeleteUserResponse& answer);
std::string ToText(const DeleteBanResponse& answer);
std::string ToText(const BannedUserResponse& user);
std::string ToText(const GetBannedUsersResponse& answer);
