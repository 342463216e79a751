import type { PointerEvent } from "react";
import type { KivoProject } from "../../../model/records/project.ts";
import type { PickedColour } from "../../editor/context.ts";
import { useKivo } from "../../editor/context.ts";

/** Takes the next press on the picture for whoever waits for a colour. */
export function EyedropperLayer({ pick }: { readonly pick: (colour: PickedColour) => void }) {
  const { player, history, state } = useKivo();
  const take = (event: PointerEvent<HTMLElement>) => {
    event.stopPropagation();
    if (event.button !== 0) return;
    const { left, top, width, height } = event.currentTarget.getBoundingClientRect();
    const [x, y] = [(event.clientX - left) / width, (event.clientY - top) / height];
    const colour = player.sample(x, y, withoutKeys(history.doc), { skipGrade: true });
    state.patch({ eyedropper: null });
    pick(colour);
  };
  return (
    <>
      <div className="kv-pick" onPointerDown={take} />
      <output className="badge left">Click the picture to pick a colour · Esc to cancel</output>
    </>
  );
}

/** The colour that was filmed, also where a key has made it transparent by now */
function withoutKeys(project: KivoProject): KivoProject {
  const clips = project.clips.map((clip) =>
    clip.key?.enabled ? { ...clip, key: { ...clip.key, enabled: false } } : clip,
  );
  return { ...project, clips };
}
