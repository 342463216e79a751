/*
 * Lays out the building kit as samples: structures in their styles, some also half ruined, then
 * each walkway style along one common path. Every sample carries both a scene object and a
 * function that gives its meshes, made from the same settings so that picture and mesh data agree.
 */
import type { Sample } from "../../../../tests/sheet/sample.ts";
import { structurePieces } from "../../model/build-kit/structure-pieces.ts";
import { walkwayPieces } from "../../model/build-kit/walkways.ts";
import { vec3 } from "../../model/mesh/vectors.ts";
import {
  defaultStructure,
  defaultWalkway,
  isRoughStone,
  newSceneObject,
  type Structure,
  structureOptions,
  surfaceColours,
  walkwayOptions,
} from "../../model/records/index.ts";
import { onTable } from "./on-table.ts";

/**
 * An empty entry stands for the default look. Kinds not listed get just that one.
 */
const styles: Partial<Record<Structure["kind"], readonly Partial<Structure>[]>> = {
  column: [{}, { columnStyle: "plain" }, { columnStyle: "twisted" }, { columnStyle: "square" }],
  arch: [{}, { archShape: "pointed" }, { archShape: "flat" }],
  colonnade: [{}, { archShape: "round" }, { archShape: "pointed" }],
  wall: [{}, { wallStyle: "battlement" }, { wallStyle: "plain", surface: "plaster" }],
  bridge: [{}, { archShape: "pointed" }, { archShape: "flat" }, { height: 0.6 }],
  rock: [{}, { roughness: 0 }, { roughness: 1 }],
  tower: [{}, { roof: false }],
};

/** All pieces in their styles, whole and half in ruins */
const pieces: Sample[] = structureOptions.flatMap(({ value: kind }) =>
  (styles[kind] ?? [{}]).flatMap((style) =>
    (isRoughStone(kind) || kind === "bridge" ? [0] : [0, 0.5]).map((ruin) => {
      // The style overrides the defaults. Rough stone and bridges are made whole only, so the
      // bridge's four styles give four samples, where another kind would give eight.
      const plain = { ...defaultStructure(kind), ...style, ruin };
      // A style that changes the surface needs that surface's colour too, or the default colour
      // would stay.
      const structure = style.surface ? { ...plain, mainHex: surfaceColours[style.surface] } : plain;
      const name = [kind, ...Object.values(style), ruin ? "in ruins" : ""].join(" ");
      const object = newSceneObject(name, `bv.structure.${kind}`, "structure", { structure });
      return onTable(name, object, () => structurePieces(structure).map(({ mesh }) => mesh));
    }),
  ),
);

/** Round a bend and up a slope */
const path = [vec3(-2.5, 0, 2), vec3(-1, 0, 1.6), vec3(0.4, 0, 0.4), vec3(1, 0.3, -1), vec3(1.2, 1, -3)];

const walkways: Sample[] = walkwayOptions.map(({ value: style }) => {
  // The path bends and climbs from 0 to 1, so each style shows how it copes with both; planks
  // alone get railings.
  const walkway = { ...defaultWalkway(style), path, railings: style === "planks" };
  const object = newSceneObject(style, `bv.walkway.${style}`, "structure", { walkway });
  return onTable(`walkway ${style}`, object, () => walkwayPieces(walkway).map(({ mesh }) => mesh));
});

/**
 * Structures come first, in the order of their options, then the walkways.
 */
export default [...pieces, ...walkways];
