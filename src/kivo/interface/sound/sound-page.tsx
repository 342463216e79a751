/*
 * Lays out the mixer beside a panel with four tabs. The page holds which strip is in focus and
 * which tab is open; the mixer reports a chosen strip, perhaps with one of its effects, and the
 * panel is handed that focus. Such a choice also brings the channel tab forward. Mixer and panel
 * are guarded apart from each other, and the panel's guard is keyed by tab, so changing tabs
 * builds it anew.
 */
import { type ComponentType, useCallback, useState } from "react";
import { Icon, Tabs } from "../../../kit/index.ts";
import { tracksOf } from "../../model/operations/changes.ts";
import type { AudioFx } from "../../model/records/audio-effects.ts";
import { useKivo } from "../editor/context.ts";
import { PartGuard } from "../frame/part-guard.tsx";
import { AutoDuckPanel } from "./auto-duck-panel.tsx";
import { ChannelPanel, type StripFocus } from "./channel-panel.tsx";
import { Desk } from "./desk.tsx";
import { LoudnessPanel } from "./loudness-panel.tsx";
import { SoundDesignerPanel } from "./sound-designer-panel.tsx";
import "./sound-page.css";

interface PanelProps {
  readonly focus: StripFocus;
}

/** Each starts afresh when it is opened. */
const panels = [
  { value: "channel", label: "Channel", view: ChannelPanel },
  { value: "loudness", label: "Loudness", view: LoudnessPanel },
  { value: "duck", label: "Auto-duck", view: AutoDuckPanel },
  { value: "designer", label: "Sound designer", view: SoundDesignerPanel },
] as const satisfies readonly { value: string; label: string; view: ComponentType<PanelProps> }[];

/** The mixer, and what shapes the sound of the chosen track */
export function SoundPage() {
  const { history } = useKivo();
  // Begins at the first audio track, or at the master in a film without any. This is worked out
  // once; later changes of tracks don't move the focus.
  const [focus, setFocus] = useState<StripFocus>(() => ({
    strip: tracksOf(history.doc, "audio")[0]?.id ?? "master",
    times: 0,
  }));
  const [panel, show] = useState<(typeof panels)[number]["value"]>("channel");
  // Always found, as the type of `panel` is drawn from the values of this same list.
  const View: ComponentType<PanelProps> = panels.find(({ value }) => value === panel)!.view;
  const showEffects = useCallback((strip: string, effect?: keyof AudioFx) => {
    // The count makes every request a new one: asking twice for the same effect of the same strip
    // still hands the panel a changed focus.
    setFocus(({ times }) => ({ strip, effect, times: times + 1 }));
    show("channel");
  }, []);
  return (
    <main className="kv-sound-page">
      <PartGuard name="The mixer">
        <Desk focus={focus.strip} onFocus={showEffects} />
      </PartGuard>
      <p className="foot">
        <Icon name="speaker" size={14} />
        Play the timeline (Space) to watch the meters. Faders and effects change live.
      </p>
      <aside>
        <Tabs label="Sound" value={panel} options={panels} onChange={show} />
        <PartGuard key={panel} name="This panel">
          <div className="panel vm3-scroller">
            <View focus={focus} />
          </div>
        </PartGuard>
      </aside>
    </main>
  );
}
