import type { ReactNode } from "react";
import { roundTo } from "../../base/maths.ts";
import { SegmentedControl, type SegmentedControlProps } from "../choices/segments.tsx";
import { Slider, type SliderProps } from "../fields/slider.tsx";
import "./pro.css";

/* What the dialogs of the pixel tools are made of */

interface ProSliderProps extends SliderProps {
  /** "%", " px" */
  readonly suffix?: string;
}

/** A slider whose read-out has whole numbers for whole steps, else two decimals. */
export function ProSlider({ suffix = "", ...props }: ProSliderProps) {
  const decimals = Number.isInteger(props.step ?? 1) ? 0 : 2;
  return <Slider format={(value) => roundTo(value, decimals).toFixed(decimals) + suffix} {...props} />;
}

/** A few ways to look at or do something, one of them chosen. */
export function ProViewSwitch<Value extends string>(props: SegmentedControlProps<Value>) {
  return <SegmentedControl {...props} radio />;
}

interface ProFooterProps {
  /** What is going on: "Applying to the full-size picture…" */
  readonly busy?: string | null | undefined;
  /** Under a dialog whose body scrolls */
  readonly lined?: boolean;
  readonly children: ReactNode;
}

export function ProFooter({ busy, lined, children }: ProFooterProps) {
  return (
    <footer className={lined ? "vm3-pro-footer lined" : "vm3-pro-footer"}>
      {busy && <span role="status">{busy}</span>}
      {children}
    </footer>
  );
}
