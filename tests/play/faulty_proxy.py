"""Passes requests on to the server at the first argument, and prints its own address.

While the file at the second argument exists, its three lines say which requests ("GET /time") get which status and body
instead. With the status "slow", the third line is the seconds for which they are held back; with "late", their answers.
"""
import http.client
import http.server
import pathlib
import sys
import time

server, fault = sys.argv[1].removeprefix("http://"), pathlib.Path(sys.argv[2])


class Proxy(http.server.BaseHTTPRequestHandler):
    def answer(self):
        body = self.rfile.read(int(self.headers.get("Content-Length", 0)))
        late = 0
        if fault.exists():
            requests, status, text = fault.read_text().splitlines()
            if requests in f"{self.command} {self.path}":
                if status == "slow":
                    time.sleep(float(text))
                elif status == "late":
                    late = float(text)
                else:
                    return int(status), text.encode()
        connection = http.client.HTTPConnection(server)
        connection.request(self.command, self.path, body, dict(self.headers))
        response = connection.getresponse()
        answer = response.status, response.read()
        time.sleep(late)
        return answer

    def respond(self):
        try:
            status, body = self.answer()
            self.send_response(status)
            self.send_header("Content-Length", len(body))
            self.end_headers()
            self.wfile.write(body)
        except ConnectionError:
            pass  # the game has ended meanwhile

    do_GET = do_POST = do_PUT = do_DELETE = respond

    def log_message(self, *arguments):
        pass


proxy = http.server.ThreadingHTTPServer(("127.0.0.1", 0), Proxy)
print(f"http://127.0.0.1:{proxy.server_port}", flush=True)
proxy.serve_forever()
