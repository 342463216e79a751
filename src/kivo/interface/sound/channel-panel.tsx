import { updateTrack } from "../../model/operations/changes.ts";
import type { AudioFx } from "../../model/records/audio-effects.ts";
import { AudioEffects } from "../audio-effects/audio-effects.tsx";
import { useKivo, useProject } from "../editor/context.ts";

/** The strip in hand */
export interface StripFocus {
  /** The id of a track, or "master" */
  readonly strip: string;
  /** The effect that was asked for */
  readonly effect?: keyof AudioFx | undefined;
  /** Counts the clicks: the same effect may be asked for again. */
  readonly times: number;
}

/** The effects of one strip of the mixer */
export function ChannelPanel({ focus }: { readonly focus: StripFocus }) {
  const { strip, effect, times } = focus;
  const { change, gesture } = useKivo();
  const isMaster = strip === "master";
  const name = useProject(({ tracks }) => tracks.find(({ id }) => id === strip)?.name);
  const fx = useProject(({ tracks, master }) =>
    isMaster ? master.fx : tracks.find(({ id }) => id === strip)?.fx,
  );
  return (
    <>
      <header>
        <i />
        <b>{isMaster ? "Master bus" : (name ?? "Track")}</b>
        <small>Effects run in order, top to bottom</small>
      </header>
      {fx && (
        <AudioEffects
          key={`${strip} ${times}`}
          asked={effect}
          fx={fx}
          gesture={gesture}
          onChange={(next) =>
            isMaster
              ? change(
                  (project) => ({ ...project, master: { ...project.master, fx: next } }),
                  "Master effects",
                )
              : change((project) => updateTrack(project, strip, { fx: next }), "Track effects")
          }
        />
      )}
    </>
  );
}
