/*
 * Dresses an ordinary CrabIcon by laying a second svg with beret, sunglasses and clapperboard over
 * it. Both have the same size and viewBox, so the coordinates here are those of the crab; when its
 * viewBox or eyes move, these have to follow.
 */
import { CrabIcon } from "./crab.tsx";
import "./mascots.css";

interface DirectorCrabProps {
  /** Pixels */
  readonly size?: number;
  /** Holds a clapperboard */
  readonly clap?: boolean;
  readonly className?: string;
}

/** The crab as a film director, for the video editor. */
export function DirectorCrabIcon({ size = 64, clap = true, className = "" }: DirectorCrabProps) {
  // The crab comes first so that the other svg is painted over it. Below 32 pixels CrabIcon
  // changes to its small drawing, while the things on top keep their shapes.
  return (
    <span className={`vd-director ${className}`} aria-hidden="true">
      <CrabIcon size={size} />
      <svg width={size} height={size} viewBox="4 6 56 52" aria-hidden="true">
        <Beret />
        <Sunglasses />
        {clap && <Clapperboard />}
      </svg>
    </span>
  );
}

/**
 * Tilted by 12 degrees about the middle of the brim, the left side down. The brim is painted after
 * the crown and covers its lower edge.
 */
function Beret() {
  return (
    <g transform="rotate(-12 32 16)">
      <path
        d="M20.5 15.5C19.5 8.8 26 5.6 33 5.8S46 9.8 44.5 15.3Z"
        fill="#2a2036"
        stroke="#f6eefc"
        strokeWidth=".9"
      />
      <path d="M33 6l1-2.6" stroke="#2a2036" strokeWidth="1.8" strokeLinecap="round" />
      <ellipse cx="32.3" cy="15.6" rx="12.6" ry="2.6" fill="#2a2036" stroke="#f6eefc" strokeWidth=".9" />
      <path
        d="M24 12C25.2 9.4 27.7 8.2 30.4 8"
        fill="none"
        stroke="#b9a2ff"
        strokeWidth="1.5"
        strokeLinecap="round"
      />
    </g>
  );
}

/**
 * The lenses hide the pupils of both crab drawings, whose eyes differ slightly in place.
 */
function Sunglasses() {
  return (
    <>
      <g fill="#1b1424" stroke="#f6eefc">
        <circle cx="25.4" cy="21.6" r="5" />
        <circle cx="38.6" cy="21.6" r="5" />
        <path d="M30.2 20.8C31.3 20 32.7 20 33.8 20.8" fill="none" />
      </g>
      <path
        d="M22.9 21.5C23 20 24 19 25.3 18.8M36.1 21.5C36.2 20 37.2 19 38.5 18.8"
        fill="none"
        stroke="#b9a2ff"
        strokeWidth="1.2"
        strokeLinecap="round"
      />
    </>
  );
}

/** In units of its own; the arm turns about its hinge at the left. */
function Clapperboard() {
  // Turned about its own origin first and then moved to 47 46, so the translation alone places it.
  // The hinge at -5.2 -1.6 counts in these turned units too.
  return (
    <g transform="translate(47 46) rotate(14)">
      <rect x="-7" y="-1" width="15" height="10" rx="1.2" fill="#1b1424" stroke="#f6eefc" strokeWidth=".9" />
      <path d="M-4.5 3.5H5.5M-4.5 6H2" stroke="#8ef0d2" />
      <g className="arm" style={{ transformOrigin: "-5.2px -1.6px" }}>
        <path d="M-7-4.4H8V-.9H-7Z" fill="#f6eefc" stroke="#1b1424" strokeWidth=".8" strokeLinejoin="round" />
        <path d="M-4.5-.9l2-3.5M0-.9l2-3.5M4.5-.9l2-3.5" stroke="#1b1424" strokeWidth="1.5" />
      </g>
    </g>
  );
}
