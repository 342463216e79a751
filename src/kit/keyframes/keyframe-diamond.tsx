/*
 * Draws the keyframe button of a property, with an arrow on either side for stepping between
 * keyframes. It holds no state: the caller passes in where the playhead stands, and that picks the
 * title, the pressed look and whether arrows appear.
 */
import { Icon } from "../icons/icon.tsx";
import "./keyframe-diamond.css";

/** "on": a keyframe stands at the playhead, "has": elsewhere */
export type KeyState = "none" | "has" | "on";

export interface KeyframeDiamondProps {
  readonly state: KeyState;
  readonly onClick: () => void;
  /** To the keyframes before and after the playhead; shown once there are any */
  readonly onPrevious?: (() => void) | undefined;
  readonly onNext?: (() => void) | undefined;
  /**
   * Reaches the diamond only; the arrows still work, since stepping changes no value.
   */
  readonly disabled?: boolean | undefined;
}

const titles: Readonly<Record<KeyState, string>> = {
  on: "Remove keyframe here",
  has: "Add a keyframe here (this property is animated)",
  none: "Animate: add a keyframe here",
};

export function KeyframeDiamond({ state, onClick, onPrevious, onNext, disabled }: KeyframeDiamondProps) {
  // Gives false or undefined, which React renders as nothing, when the property has no keyframes
  // or the caller passed no handler for that direction.
  const step = (icon: "chevron" | "chevron-left", label: string, go: (() => void) | undefined) =>
    state !== "none" &&
    go && (
      <button type="button" className={icon} aria-label={label} title={label} onClick={go}>
        <Icon name={icon} size={12} />
      </button>
    );
  return (
    <span className={`vm3-keys ${state}`}>
      {step("chevron-left", "Previous keyframe", onPrevious)}
      <button
        type="button"
        className="diamond"
        aria-label="Keyframe"
        aria-pressed={state === "on"}
        title={titles[state]}
        disabled={disabled}
        onClick={onClick}
      >
        <i />
      </button>
      {step("chevron", "Next keyframe", onNext)}
    </span>
  );
}
