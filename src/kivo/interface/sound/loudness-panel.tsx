/*
 * Measures how loud the mix is and offers targets that move the master there. One measurement is
 * kept with the master volume it was made at; the shown figures are that result plus whatever the
 * master has moved since. Normalising changes only the master, so the figures follow it without
 * another run. A run is aborted when the panel goes.
 */
import { useEffect, useRef, useState } from "react";
import { clamp, roundTo } from "../../../base/maths.ts";
import { Button, notify } from "../../../kit/index.ts";
import type { LoudnessResult } from "../../engine/sound/tools/loudness.ts";
import { measureMix } from "../../engine/sound/tools/sound-work.ts";
import { dbToGain, gainToDb } from "../../model/decibels.ts";
import { timelineEnd } from "../../model/records/project.ts";
import { useKivo, useProject } from "../editor/context.ts";

/** LUFS, and who asks for them */
const targets = [
  [-14, "YouTube · Spotify"],
  [-16, "Podcasts · Apple"],
  [-23, "Broadcast (EBU R128)"],
  [-11, "Loud social"],
] as const;

/** Quieter than this, the measure hears nothing. */
const silent = -70;

interface Measured extends LoudnessResult {
  /** Where the master stood: what it was moved since counts at once, without measuring again. */
  readonly volume: number;
}

/** Measures the whole mix, and moves the master until it is as loud as it has to be. */
export function LoudnessPanel() {
  const { history, sounds, change } = useKivo();
  const volume = useProject(({ master }) => master.volume);
  const [measured, keep] = useState<Measured | null>(null);
  // Null while idle, otherwise the share that is measured, from 0 to 1; the button is disabled for
  // as long as it is a number.
  const [done, progress] = useState<number | null>(null);
  const running = useRef<AbortController | null>(null);
  useEffect(() => () => running.current?.abort(), []);

  const measure = async () => {
    // Taken once, before the wait: the range and the kept volume then belong to the mix that was
    // measured, even if the film is edited meanwhile.
    const project = history.doc;
    const end = timelineEnd(project);
    if (!end) return notify("There's nothing to measure yet.");
    const work = new AbortController();
    running.current = work;
    progress(0);
    try {
      // An in point or out point narrows the range; without them it runs from 0 to the end of the
      // timeline.
      const [from, to] = [project.inPoint ?? 0, project.outPoint ?? end];
      const result = await measureMix(project, sounds, from, to, {
        signal: work.signal,
        onProgress: progress,
      });
      if (result.integrated <= silent) notify("There's nothing to measure: all is silent.");
      else keep({ ...result, volume: project.master.volume });
    } catch {
      // Aborting happens as the panel goes, so there is nobody to tell and no state left to set.
      if (work.signal.aborted) return;
      notify("Measuring failed — is any audio still loading?", "error");
    }
    progress(null);
  };

  const moved = measured ? volume - measured.volume : 0;
  const loudness = measured && measured.integrated + moved;
  const normalise = (target: number) =>
    change((project) => {
      // Measured at -20 LUFS with the master at -2 dB, and the master now at 0: moved is 2 and
      // loudness -18. For a target of -14 the master goes to 0 - 14 + 18 = 4 dB.
      const wanted = project.master.volume + target - loudness!;
      // The master stays within -30 to 20 dB, so a mix that is very far off stops at that end
      // short of its target. The limiter is switched on with it, whatever the target.
      const master = { ...project.master, volume: clamp(roundTo(wanted, 1), -30, 20), limiter: true };
      return { ...project, master };
    }, `Normalise to ${target} LUFS`);

  return (
    <>
      <p>
        Measures the whole mix the way streaming services do (ITU-R BS.1770, gated), then sets the master so
        it lands on target.
      </p>
      <Button disabled={done !== null} onClick={() => void measure()}>
        {done === null ? "Measure loudness" : `Measuring… ${done ? `${Math.round(done * 100)} %` : ""}`}
      </Button>
      {measured && (
        <>
          <dl>
            <Figure name="Integrated" value={loudness!} unit="LUFS" />
            <Figure name="Peak" value={gainToDb(measured.peak * dbToGain(moved))} unit="dBFS" />
            <Figure name="Master" value={volume} unit="dB" />
          </dl>
          <div className="targets">
            {targets.map(([target, who]) => (
              <Button key={target} title={who} onClick={() => normalise(target)}>
                {target} LUFS
              </Button>
            ))}
          </div>
        </>
      )}
    </>
  );
}

interface FigureProps {
  readonly name: string;
  readonly value: number;
  readonly unit: string;
}

const Figure = ({ name, value, unit }: FigureProps) => (
  <div>
    <dt>{name}</dt>
    <dd>{value.toFixed(1)}</dd>
    <small>{unit}</small>
  </div>
);
