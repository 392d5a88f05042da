#pragma once
#include "backend/metajson.hpp"
#include "backend/request_handler.hpp"
#include "backend/wire_records.hpp"

// A group of the server's endpoints. A subclass writes each endpoint in one line, with the methods below.
class BackendClient {
public:
    explicit BackendClient(RequestHandler& requests) : _requests(requests) {}

protected:
    template <class Answer>
    Request<Answer> get(const std::string& path, std::initializer_list<Parameter> query = {}) const {
        return _requests.Execute<Answer>({RequestType::Get, Query(path, query)});
    }
    // The server carries out a request only once for each `id` (see Call::Id).
    template <class Answer>
    Request<Answer> send(RequestType type, const std::string& path, const auto& body, std::string id = "") const {
        return _requests.Execute<Answer>(
            {.Type = type, .Path = path, .Body = MetajsonImplementation::SerializeObject(body), .Id = std::move(id)});
    }
    template <class Answer> Request<Answer> post(const std::string& path, const auto& body, std::string id = "") const {
        return send<Answer>(RequestType::Post, path, body, std::move(id));
    }
    template <class Answer> Request<Answer> put(const std::string& path, const auto& body, std::string id = "") const {
        return send<Answer>(RequestType::Put, path, body, std::move(id));
    }

    RequestHandler& _requests;
};
