/*
 * Shows one bin at a time beneath a row of tabs. The table of bins feeds both: its keys are the
 * tab values in the order written, and the chosen key picks the component to draw. Only the media
 * tab and the chosen one show their label; the others have an icon and a title.
 */
import { type ComponentType, useState } from "react";
import { Icon, type IconName, Tabs } from "../../../kit/index.ts";
import "./bins.css";
import { EffectsBin } from "./effects/effects-bin.tsx";
import { MediaBin } from "./media/media-bin.tsx";
import { SoundsBin } from "./sounds/sounds-bin.tsx";
import { TitlesBin } from "./titles/titles-bin.tsx";
import { TransitionsBin } from "./transitions/transitions-bin.tsx";

interface Bin {
  readonly label: string;
  readonly icon: IconName;
  readonly view: ComponentType;
}

/**
 * With satisfies, each entry is checked and the exact keys are kept. A plain annotation as a
 * Record would turn BinID into any string.
 */
const bins = {
  media: { label: "Media", icon: "film", view: MediaBin },
  titles: { label: "Titles & graphics", icon: "text", view: TitlesBin },
  transitions: { label: "Transitions", icon: "transition", view: TransitionsBin },
  effects: { label: "Effects", icon: "fx", view: EffectsBin },
  sounds: { label: "Sounds", icon: "sound", view: SoundsBin },
} satisfies Record<string, Bin>;

type BinID = keyof typeof bins;

/** What a film can be made of: its files, and all that Kivo makes itself */
export function KivoLibrary() {
  const [shown, show] = useState<BinID>("media");
  // The capital letter makes JSX take this as a component and not as an HTML tag. Another tab
  // means another component, so React drops the old bin with its local state.
  const View = bins[shown].view;
  return (
    <section className="kv-library" aria-label="Library">
      <Tabs
        label="Bins"
        value={shown}
        onChange={show}
        options={(Object.keys(bins) as BinID[]).map((id) => ({
          value: id,
          title: bins[id].label,
          label: (
            <>
              <Icon name={bins[id].icon} size={id === shown ? 16 : 14} />
              {(id === "media" || id === shown) && bins[id].label}
            </>
          ),
        }))}
      />
      <View />
    </section>
  );
}
