/*
 * Lets the user choose voice and music tracks, a depth and a threshold, and then lowers the music
 * under the speech it finds. A press first checks that there is music it may change, then listens
 * to the voices and writes the result as one change. Listening takes time while editing goes on,
 * so the result is compared with the project once more at the moment of writing.
 */
import { useEffect, useRef, useState } from "react";
import { Button, KeyframedSlider, notify, Switch } from "../../../kit/index.ts";
import { duckMusic, findSpeech, isSameSpeech } from "../../engine/sound/tools/auto-duck.ts";
import { tracksOf } from "../../model/operations/changes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { KivoTrack } from "../../model/records/project.ts";
import { openClips } from "../commands/reach.ts";
import { useKivo, useProject } from "../editor/context.ts";

/**
 * Ids of tracks. A switch hands over a new set and leaves the old one as it is, since React
 * notices only another object.
 */
type Tracks = ReadonlySet<string>;

/** Letters of a clip's name beside its track */
const longest = 24;

/** Lowers the music while somebody speaks. */
export function AutoDuckPanel() {
  const { history, sounds, changeLater } = useKivo();
  const [first, second] = tracksOf(history.doc, "audio");
  // With no audio track the set is empty. With just one, it counts as voice and the music stays
  // empty, which keeps the button disabled.
  const [voices, setVoices] = useState<Tracks>(() => new Set(first && [first.id]));
  const [music, setMusic] = useState<Tracks>(() => new Set(second && [second.id]));
  const [depth, setDepth] = useState(-12);
  const [threshold, setThreshold] = useState(-38);
  const [listens, listen] = useState(false);
  // A ref, because the listening reads it after its wait, when the state of its own render would
  // be old. The effect sets it to true again in case React runs its cleanup and then the effect
  // once more.
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  /** Voices that are moved or cut meanwhile are listened to again. */
  const duckUnderVoices = async (): Promise<void> => {
    // Kept for comparing: the speech belongs to this state of the project and to no later one.
    const heard = history.doc;
    const speech = await findSpeech(heard, sounds, voices, threshold);
    // Closed meanwhile, it changes nothing and says nothing.
    if (!isOpen.current) return;
    if (!speech.includes(1)) return notify(`Nobody speaks louder than ${threshold} dB on these tracks.`);
    let isNewest = false;
    const isThere = await changeLater((project) => {
      // Decided inside the change, where the project is the one to be written to. If the voices
      // differ, it is handed back untouched.
      isNewest = isSameSpeech(heard, project, voices);
      return isNewest ? duckMusic(project, speech, music, depth) : project;
    }, "Auto-duck");
    // Starts over with the project as it is now, but with the tracks, depth and threshold of the
    // same press.
    if (isThere && !isNewest) return duckUnderVoices();
    if (isThere) notify("Music now dips under the voice. Undo to try other settings.", "success");
  };

  const duck = async () => {
    const isMusic = ({ kind, track }: KivoClip) => kind === "audio" && music.has(track);
    // Two checks, so that the user learns whether music is lacking or only locked. Both come
    // before the slow listening.
    if (!history.doc.clips.some(isMusic)) return notify("There is no music on these tracks yet.");
    if (!openClips(history.doc).some(isMusic)) return notify("The music is on a locked track.");
    listen(true);
    try {
      await duckUnderVoices();
    } catch {
      notify("The voice couldn't be heard through — is any audio still loading?", "error");
    } finally {
      // Also reached when nobody speaks or the listening fails: otherwise the button would stay
      // disabled.
      listen(false);
    }
  };

  return (
    <>
      <p>Lowers the music whenever someone speaks, by writing volume keyframes you can tweak afterwards.</p>
      <TrackChoice name="Voice tracks" chosen={voices} onChange={setVoices} />
      <TrackChoice name="Music tracks" chosen={music} onChange={setMusic} />
      <div className="vm3-rows">
        <KeyframedSlider
          label="Duck by"
          min={-30}
          max={-3}
          step={0.5}
          reset={-12}
          unit="dB"
          value={depth}
          onChange={setDepth}
        />
        <KeyframedSlider
          label="Voice above"
          min={-60}
          max={-15}
          step={1}
          reset={-38}
          unit="dB"
          value={threshold}
          onChange={setThreshold}
        />
      </div>
      <Button disabled={listens || !voices.size || !music.size} onClick={() => void duck()}>
        {listens ? "Listening…" : "Duck the music"}
      </Button>
    </>
  );
}

interface TrackChoiceProps {
  readonly name: string;
  readonly chosen: Tracks;
  readonly onChange: (chosen: Tracks) => void;
}

/** Tracks are known by what lies on them, seldom by their numbers. */
function TrackChoice({ name, chosen, onChange }: TrackChoiceProps) {
  const tracks = useProject((project) => tracksOf(project, "audio"));
  const clips = useProject((project) => project.clips);
  const labelOf = ({ id, name: track }: KivoTrack) => {
    // The first in the project's list, which needn't be the earliest in time. A name of 30 letters
    // shows 24 and "…", one of 24 stays whole.
    const first = clips.find((clip) => clip.track === id)?.name;
    return first ? `${track} · ${first.length > longest ? `${first.slice(0, longest)}…` : first}` : track;
  };
  return (
    <fieldset>
      <legend>{name}</legend>
      {tracks.map((track) => (
        <Switch
          key={track.id}
          label={labelOf(track)}
          checked={chosen.has(track.id)}
          onChange={(on) =>
            onChange(new Set(on ? [...chosen, track.id] : [...chosen].filter((other) => other !== track.id)))
          }
        />
      ))}
    </fieldset>
  );
}
