import type { ComponentType } from "react";
import { isPlaced } from "../../../model/operations/items.ts";
import type { SelectionRef } from "../../../model/records/index.ts";
import { ObjectSections } from "./object-sections.tsx";
import {
  CameraActs,
  CameraSections,
  EffectSections,
  LightSections,
  PathSections,
} from "./parts/scene-items.tsx";
import { SceneSettings } from "./parts/scene-settings.tsx";
import { PlacementSection } from "./placement-section.tsx";

/** A part of the inspector. Without an item it shows the scene's own settings. */
export interface InspectorSection {
  readonly id: string;
  fits(item: SelectionRef | undefined): boolean;
  readonly Section: ComponentType<{ readonly item: SelectionRef | undefined }>;
}

const ofItems = (
  id: string,
  Section: ComponentType<{ readonly item: SelectionRef }>,
  fits: (item: SelectionRef) => boolean,
): InspectorSection => ({
  id,
  fits: (item) => item !== undefined && fits(item),
  Section: Section as ComponentType<{ readonly item: SelectionRef | undefined }>,
});

/** From top to bottom */
export const inspectorSections: readonly InspectorSection[] = [
  { id: "scene", fits: (item) => !item, Section: SceneSettings },
  ofItems("camera-acts", CameraActs, ({ kind }) => kind === "camera"),
  ofItems("placement", PlacementSection, isPlaced),
  ofItems("object", ObjectSections, ({ kind }) => kind === "object"),
  ofItems("effect", EffectSections, ({ kind }) => kind === "effect"),
  ofItems("light", LightSections, ({ kind }) => kind === "light"),
  ofItems("lens", CameraSections, ({ kind }) => kind === "camera"),
  ofItems("path", PathSections, ({ kind }) => kind === "path"),
];
