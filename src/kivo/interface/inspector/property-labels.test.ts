/*
 * Checks each way to a label: the table, effect and mask paths, and an unknown name.
 */
import { expect, test } from "vitest";
import { propertyLabel } from "./property-labels.ts";

test.each([
  ["rotY", "Turn Y"],
  ["fx.e1.radius", "Effect · radius"],
  ["mask.m1.feather", "Mask · feather"],
  ["anchorX", "anchorX"],
])("the property %s is called %s", (path, label) => expect(propertyLabel(path)).toBe(label));
