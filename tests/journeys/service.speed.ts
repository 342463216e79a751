import { startService } from "../../demo/service.mjs";
import type { Figure } from "../bench/figure.ts";
import { signIn } from "../hand/sign-in.ts";
import { openStudio } from "../hand/studio.ts";

/** Milliseconds that a call may take longer by way of the host */
const detour = 3;
let straight = 0;

/** In turns: calls that the host passes on, and calls that end at the server they are made to */
async function measure(): Promise<number> {
  const service = await startService();
  const studio = await openStudio({ environment: { VEMBLE_PLIMSA_ORIGIN: service.origin } });
  try {
    await signIn(studio);
    const [passed, ended] = await studio.evaluate(async () => {
      const times: [number[], number[]] = [[], []];
      for (let run = 0; run < 200; run++) {
        const path = run % 2 ? "/nowhere" : "/api/plimsa/me";
        const start = performance.now();
        const address = `http://plimsa.vemble.localhost${path}`;
        await (await fetch(address, { credentials: "include", cache: "no-store" })).text();
        times[run % 2].push(performance.now() - start);
      }
      return times.map((list) => list.sort((a, b) => a - b)[list.length >> 1]);
    });
    straight = ended;
    return passed;
  } finally {
    await studio.close();
    service.close();
  }
}

const figures: readonly Figure[] = [
  { name: "Service: a call by way of the host", limit: () => straight + detour, measure },
];
export default figures;
