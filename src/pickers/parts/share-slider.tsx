import { type GestureCalls, Slider } from "../../kit/index.ts";
import { percentText } from "./texts.ts";

interface ShareSliderProps extends GestureCalls {
  readonly label: string;
  /** 0 to 1, shown in percent */
  readonly value: number | undefined;
  readonly onChange: (value: number) => void;
}

/** For what is stored as a part of one; whole when nothing is stored. */
export const ShareSlider = ({ value = 1, onChange, ...slider }: ShareSliderProps) => (
  <Slider
    min={0}
    max={100}
    value={Math.round(value * 100)}
    format={percentText}
    onChange={(percent) => onChange(percent / 100)}
    {...slider}
  />
);
