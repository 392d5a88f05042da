"""A proxy that can simulate errors. Its arguments are the address of a server and the path of a file.

It prints its own address, and passes all requests on to the server. While the file exists, requests that contain its
first line, such as "GET /time", are answered with the status in its second line and the body in its third line instead.
With the status "slow", the third line is the number of seconds before the request is passed on. With the status "late",
it is the number of seconds before the server's answer is returned.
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
