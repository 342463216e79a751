import { characterPresets } from "../../model/catalogs/characters.ts";
import { newSceneObject } from "../../model/records/index.ts";
import { lineUp } from "./line-up.ts";

const moments = Array.from({ length: 8 }, (_, i) => i / 8);

/** All who wear a cloak, in eight moments of walking and running, from behind and from the side */
export default characterPresets
  .filter(({ accessories }) => accessories.includes("cloak"))
  .flatMap((character) =>
    (["walk", "run"] as const).flatMap((pose) =>
      [180, 90].map((turn) =>
        lineUp(
          `${character.name}, ${pose}, ${turn === 90 ? "side" : "behind"}`,
          moments.map((gaitPhase) =>
            newSceneObject("", "bv.character", "character", { character: { ...character, pose, gaitPhase } }),
          ),
          { apart: 1.35, tall: 1.95, turn, height: 300 },
        ),
      ),
    ),
  );
