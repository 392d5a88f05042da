#pragma once
#include "routes.hpp"

namespace server {

class Database;

// Lets a request count once, however often it is sent. A client that gets no answer sends the request again with the
// same id, and gets the answer of the first time.
class IdempotencyStore {
public:
    explicit IdempotencyStore(Database& database) : _database(database) {}

    Answer RespondOnce(const Call& call, const Routes::Handler& respond);

private:
    void keep(const Call& call, const Answer& answer);

    Database& _database;
};

}
