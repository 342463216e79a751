import { type AddressInfo, createServer, type Socket } from "node:net";

/**
 * A port on the loopback address. It is there before anybody can answer: who asks until then waits. What speaks over
 * it takes longer to load than all else before the browser's start, and so comes later.
 */
export async function openPort() {
  const open = new Set<Socket>();
  const waiting: Socket[] = [];
  let take = (socket: Socket): void => void waiting.push(socket);
  // Half open and without delay, as a server for pages wants its connections
  const server = createServer({ allowHalfOpen: true, noDelay: true, pauseOnConnect: true }, (socket) => {
    open.add(socket);
    // Who goes before he was answered takes nobody down.
    socket.on("error", () => undefined);
    socket.on("close", () => open.delete(socket));
    take(socket);
  });
  await new Promise<void>((resolve, reject) => {
    server.on("error", reject);
    server.listen(0, "127.0.0.1", resolve);
  });
  return {
    number: (server.address() as AddressInfo).port,
    /** Gives all connections, also those that came before this call; they are paused. */
    takeBy(taker: (socket: Socket) => void): void {
      take = taker;
      for (const socket of waiting.splice(0)) taker(socket);
    },
    close(): void {
      server.close();
      for (const socket of open) socket.destroy();
    },
  };
}

export type Port = Awaited<ReturnType<typeof openPort>>;
