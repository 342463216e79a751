import { Color, Group, Mesh, MeshLambertMaterial } from "three";
import type { Sample } from "../../../../tests/sheet/sample.ts";
import { structurePieces } from "../../model/build-kit/structure-pieces.ts";
import { walkwayPieces } from "../../model/build-kit/walkways.ts";
import { vec3 } from "../../model/mesh/vectors.ts";
import type { MeshPiece } from "../../model/mesh-piece.ts";
import {
  defaultStructure,
  defaultWalkway,
  type Structure,
  structureOptions,
  walkwayOptions,
} from "../../model/records/index.ts";
import { frameAll } from "./frame-all.ts";
import { geometryOf } from "./studio.ts";

const styles: Partial<Record<Structure["kind"], readonly Partial<Structure>[]>> = {
  column: [{}, { columnStyle: "plain" }, { columnStyle: "twisted" }, { columnStyle: "square" }],
  arch: [{}, { archShape: "pointed" }, { archShape: "flat" }],
  colonnade: [{}, { archShape: "round" }, { archShape: "pointed" }],
  wall: [{}, { wallStyle: "battlement" }, { wallStyle: "plain", mainHex: "DCD2BF" }],
  bridge: [{}, { archShape: "pointed" }, { archShape: "flat" }, { height: 0.6 }],
  rock: [{}, { roughness: 0 }, { roughness: 1 }],
  tower: [{}, { roof: false }],
};

const pieces: Sample[] = structureOptions.flatMap(({ value: kind }) =>
  (styles[kind] ?? [{}]).flatMap((style) =>
    (/rock|boulder|pebbles|cliff/.test(kind) ? [0] : [0, 0.5]).map((ruin) => {
      const structure = { ...defaultStructure(kind), ...style, ruin };
      const name = [kind, ...Object.values(style), ruin ? "in ruins" : ""].join(" ");
      const { mainHex: main, trimHex: trim } = structure;
      return sample(name, () => structurePieces(structure), { main, trim, accent: "2A2522" });
    }),
  ),
);

const bend = [vec3(-2.5, 0, 2), vec3(-1, 0, 1.6), vec3(0.4, 0, 0.4), vec3(1, 0.3, -1), vec3(1.2, 1, -3)];

const walkways: Sample[] = walkwayOptions.map(({ value: style }) => {
  const walkway = { ...defaultWalkway(style), path: bend, railings: style === "planks" };
  const { mainHex: main, edgeHex: trim } = walkway;
  return sample(`walkway ${style}`, () => walkwayPieces(walkway), { main, trim });
});

export default [...pieces, ...walkways];

function sample(name: string, make: () => readonly MeshPiece[], colours: Record<string, string>): Sample {
  return {
    name,
    width: 300,
    height: 260,
    draw(canvas) {
      make();
      const start = performance.now();
      const made = make();
      const time = performance.now() - start;
      const group = new Group();
      for (const { role, mesh } of made) {
        const colour = new Color(`#${colours[role]}`);
        const shown = new Mesh(
          geometryOf(mesh),
          new MeshLambertMaterial({ color: colour, vertexColors: true }),
        );
        shown.castShadow = shown.receiveShadow = true;
        group.add(shown);
      }
      frameAll(
        canvas,
        group,
        made.map(({ mesh }) => mesh),
        `${time.toFixed(1)} ms`,
      );
    },
  };
}
