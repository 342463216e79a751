import { Button } from "../../../kit/index.ts";
import { type InspectorSection, isPicture } from "../section.ts";
import { useLayers } from "../use-layers.ts";
import { ToolChips } from "./tool-chips.tsx";

export const retouchSection: InspectorSection = {
  id: "retouch",
  title: "Retouch",
  shows: ({ single, asIs }) => single?.kind === "image" && !single.paint && !asIs,
  opens: ({ single }) => !!single?.retouch?.length,
  Body: Retouch,
};

const tools = [
  { id: "clone", icon: "clone", label: "Clone stamp" },
  { id: "heal", icon: "heal", label: "Healing brush" },
] as const;

function Retouch() {
  const { values, set } = useLayers(isPicture, { retouch: undefined });
  return (
    <>
      <ToolChips tools={tools} />
      {!!values.retouch?.length && (
        <div className="vm3-chips">
          <Button kind="quiet" onClick={() => set(({ retouch }) => ({ retouch: retouch?.slice(0, -1) }))}>
            Undo last touch
          </Button>
          <Button kind="quiet" onClick={() => set({ retouch: undefined })}>
            Clear retouching
          </Button>
        </div>
      )}
    </>
  );
}
