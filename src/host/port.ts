import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";

type Call = [request: IncomingMessage, response: ServerResponse];

/** A port on the loopback address. It is there before anybody can answer: who asks until then waits. */
export async function openPort() {
  const waiting: Call[] = [];
  let take = (...call: Call): void => void waiting.push(call);
  const server = createServer((request, response) => take(request, response));
  // A large file on its way to a slow disk may take longer than any limit.
  server.requestTimeout = 0;
  await new Promise<void>((resolve, reject) => {
    server.on("error", reject);
    server.listen(0, "127.0.0.1", resolve);
  });
  return {
    number: (server.address() as AddressInfo).port,
    answerBy(answer: (...call: Call) => void): void {
      take = answer;
      for (const call of waiting.splice(0)) answer(...call);
    },
    close(): void {
      server.close();
      server.closeAllConnections();
    },
  };
}

export type Port = Awaited<ReturnType<typeof openPort>>;
