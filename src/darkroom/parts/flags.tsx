/*
 * Two toggle buttons for a photo's flag, which keep no state and report the wanted flag to their
 * owner.
 */
import { Button } from "../../kit/index.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";

interface FlagsProps {
  readonly flag: PhotoRecord["flag"];
  readonly onFlag: (flag: PhotoRecord["flag"]) => void;
}

/** Pick and Reject; the one that is on takes the flag away again. */
export const Flags = ({ flag, onFlag }: FlagsProps) =>
  (["pick", "reject"] as const).map((each) => {
    const label = each === "pick" ? "Pick" : "Reject";
    return (
      <Button
        key={each}
        kind="quiet"
        icon={each === "pick" ? "flag" : "reject"}
        className={`flag-${each} ${flag === each ? "active" : ""}`}
        aria-pressed={flag === each}
        title={`${label} (${each === "pick" ? "P" : "X"})`}
        onClick={(event) => {
          // Keeps the press from also counting as a click on what lies around the buttons.
          event.stopPropagation();
          // With "pick" on, Pick reports null and Reject reports "reject", so one replaces the
          // other.
          onFlag(flag === each ? null : each);
        }}
      >
        {label}
      </Button>
    );
  });
