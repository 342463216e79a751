import { updateTrack } from "../../model/operations/changes.ts";
import { AudioEffects } from "../audio-effects/audio-effects.tsx";
import { useKivo, useProject } from "../editor/context.ts";

interface ChannelPanelProps {
  /** The id of a track, or "master" */
  readonly strip: string;
}

/** The effects of one strip of the mixer */
export function ChannelPanel({ strip }: ChannelPanelProps) {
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
          key={strip}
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
