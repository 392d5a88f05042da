/*
 * Answers a repeated request with the stored text of its first answer, looked up by account and
 * request id, so that the handler does not run again. After an answer is stored, the oldest ones
 * of the same account are cut off.
 */
#include "idempotency_store.hpp"

#include "database.hpp"

namespace server {

static constexpr int maxAnswers = 100, maxBytes = 128 << 10;  // for each account

Answer IdempotencyStore::RespondOnce(const Call& call, const Routes::Handler& respond) {
    const std::string& id = call.Sent.Id;
    if (id.empty() || call.UserId.empty() || call.Sent.Method == "GET") return respond(call);
    if (id.size() > Fields::Short) throw Refusal("the id of the request is too long");
    const auto earlier =
        _database.First<std::string>("SELECT json FROM answers WHERE account = ? AND request = ?", call.UserId, id);
    if (earlier) return {*earlier};
    Answer answer = respond(call);
    if (answer.Status == 200 && !answer.IsSecret) keep(call, answer);
    return answer;
}

// An administrator may have deleted the own account by this request.
void IdempotencyStore::keep(const Call& call, const Answer& answer) {
    // Selecting from accounts inserts no row once the account is gone.
    _database.Run("INSERT INTO answers (account, request, json) SELECT id, ?, ? FROM accounts WHERE id = ?",
                  call.Sent.Id, answer.Body, call.UserId);
    // The sums run from the newest row back. An answer longer than 131072 deletes itself and those
    // before it.
    _database.Run(R"(
        DELETE FROM answers WHERE rowid IN (
            SELECT id FROM (SELECT rowid AS id, count(*) OVER newest AS count, sum(length(json)) OVER newest AS bytes
                            FROM answers WHERE account = ? WINDOW newest AS (ORDER BY rowid DESC))
            WHERE count > ? OR bytes > ?))",
                  call.UserId, maxAnswers, maxBytes);
}

}
