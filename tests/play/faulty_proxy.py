"""A proxy that can simulate errors. Its arguments are the address of a server and the path of a file.

It prints its own address, and passes all requests on to the server. While the file exists, requests that contain its
first line, such as "GET /time", meet the fault that its second line names. The third line says more about it:

500 (or another status)  is the answer, with the third line as its body; the server does not get the request
slow                     the request is passed on after so many seconds
late                     the server's answer is returned after so many seconds
cut                      the server carries out the request, but the connection closes without an answer
failed                   the server carries out the request, but the third line is the status of the answer

If a third argument names a file, all requests are written there, with their headers and bodies.
"""
import contextlib
import http.client
import http.server
import pathlib
import sys
import time

server, fault_file = sys.argv[1].removeprefix("http://"), pathlib.Path(sys.argv[2])
record = pathlib.Path(*sys.argv[3:]).open("ab", 0) if sys.argv[3:] else None


class Proxy(http.server.BaseHTTPRequestHandler):
    protocol_version = "HTTP/1.1"  # connections are used for several requests, as with a real server

    def handle(self):
        with contextlib.suppress(ConnectionError):  # the game has ended
            super().handle()

    def fault(self):
        if fault_file.exists():
            requests, fault, text = fault_file.read_text().splitlines()
            if requests in f"{self.command} {self.path}":
                return fault, text
        return "", ""

    def answer(self):
        body = self.rfile.read(int(self.headers.get("Content-Length", 0)))
        if record:
            record.write(f"{self.requestline}\n{self.headers}".encode() + body + b"\n")
        fault, text = self.fault()
        if fault.isdigit():
            return int(fault), text.encode()
        if fault == "slow":
            time.sleep(float(text))
        connection = http.client.HTTPConnection(server)
        connection.request(self.command, self.path, body, dict(self.headers))
        response = connection.getresponse()
        status, answer = response.status, response.read()
        if fault == "late":
            time.sleep(float(text))
        if fault == "cut":
            raise ConnectionAbortedError
        return (int(text), b"") if fault == "failed" else (status, answer)

    def respond(self):
        status, body = self.answer()
        self.send_response(status)
        self.send_header("Content-Length", len(body))
        self.end_headers()
        self.wfile.write(body)

    do_GET = do_POST = do_PUT = do_DELETE = respond

    def log_message(self, *arguments):
        pass


proxy = http.server.ThreadingHTTPServer(("127.0.0.1", 0), Proxy)
print(f"http://127.0.0.1:{proxy.server_port}", flush=True)
proxy.serve_forever()
