/*
 * Edits the appearance stack of shapes and paths through the shared layer hook. The predicate that
 * decides whether the section shows also picks the layers the hook works on, so a plain line gets
 * neither.
 */
import { AppearanceStack } from "../../appearance/appearance-stack.tsx";
import { type InspectorSection, isPath, isShape } from "../section.ts";
import { useLayers } from "../use-layers.ts";

export const appearanceSection: InspectorSection = {
  id: "appearance",
  title: "Appearance",
  shows: ({ single, asIs }) => single !== undefined && !asIs && takesPaint(single),
  opens: ({ single }) => !!single?.appearance?.length,
  Body: Appearance,
};

const takesPaint = (layer: Parameters<typeof isPath>[0]) =>
  isPath(layer) || (isShape(layer) && layer.shape !== "line");
const usual = { appearance: [] } as const;

function Appearance() {
  // An emptied list is written back as undefined, so a layer whose last item goes no longer
  // carries the property.
  const { values, set, gesture } = useLayers(takesPaint, usual);
  return (
    <AppearanceStack
      items={values.appearance}
      onChange={(items) => set({ appearance: items.length ? items : undefined })}
      {...gesture}
    />
  );
}
