import type { Route } from "./answer.ts";

const passed = ["content-type", "cache-control", "etag"];

/** The page as a development server makes it from the sources. */
export function fromPageServer(origin: string): Route {
  return async ({ pathname, search }, { headers }) => {
    const answer = await fetch(origin + pathname + search, { headers: { accept: headers.accept ?? "*/*" } });
    return {
      status: answer.status,
      headers: Object.fromEntries(passed.flatMap((name) => [[name, answer.headers.get(name) ?? ""]])),
      body: new Uint8Array(await answer.arrayBuffer()),
    };
  };
}
