import { type ComponentType, useState } from "react";
import { Icon, Tabs } from "../../../kit/index.ts";
import { tracksOf } from "../../model/operations/changes.ts";
import { useKivo } from "../editor/context.ts";
import { PartGuard } from "../frame/part-guard.tsx";
import { AutoDuckPanel } from "./auto-duck-panel.tsx";
import { Desk } from "./desk.tsx";
import { LoudnessPanel } from "./loudness-panel.tsx";
import { SoundDesignerPanel } from "./sound-designer-panel.tsx";
import "./sound-page.css";

/** Each starts afresh when it is opened. */
const panels = [
  { value: "loudness", label: "Loudness", view: LoudnessPanel },
  { value: "duck", label: "Auto-duck", view: AutoDuckPanel },
  { value: "designer", label: "Sound designer", view: SoundDesignerPanel },
] as const satisfies readonly { value: string; label: string; view: ComponentType }[];

/** The mixer, and what shapes the sound of the chosen track */
export function SoundPage() {
  const { history } = useKivo();
  const [strip, focus] = useState(() => tracksOf(history.doc, "audio")[0]?.id ?? "master");
  const [panel, show] = useState<(typeof panels)[number]["value"]>("loudness");
  const View = panels.find(({ value }) => value === panel)!.view;
  return (
    <main className="kv-sound-page">
      <PartGuard name="The mixer">
        <Desk focus={strip} onFocus={focus} />
      </PartGuard>
      <p className="foot">
        <Icon name="speaker" size={14} />
        Play the timeline (Space) to watch the meters. Faders and effects change live.
      </p>
      <aside>
        <Tabs label="Sound" value={panel} options={panels} onChange={show} />
        <PartGuard key={panel} name="This panel">
          <div className="panel">
            <View />
          </div>
        </PartGuard>
      </aside>
    </main>
  );
}
