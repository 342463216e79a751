/*
 * Draws the crab as inline SVG, in one of two drawings chosen by size. CrabIcon makes an id and
 * the two gradients, then hands the id down, so that the shapes in either drawing can name their
 * gradient. Limbs are written down for the left side and repeated through a mirroring transform.
 * The whole crab has outlines and a separate face; the small one is flat and has neither halo nor
 * spark. Both share Claws, the shell and the arms, so a change to those shows at every size.
 */
import { useId } from "react";
import "./mascots.css";

/**
 * In place only after Claws has moved it by 1.2 and 3.4: its lowest point, 10.6 31, then lies at
 * 11.8 34.4, by the end of the arm at 12.2 34.
 */
const claw =
  "M10.6 31C5 29.9 3.3 23.5 5.2 18.4C5.9 16.4 7.1 14.8 8.3 14C8.4 17.2 9.7 19.6 11.7 20.9C12.2 18.3 13.7 16.2 16.3 15C18.9 20.8 17.6 29.2 10.6 31Z";
/**
 * Symmetric about x = 32 by itself (16.2 + 47.8 = 64), so it is drawn once, without a mirrored
 * copy.
 */
const shell =
  "M16.2 42C16.2 33.2 23 28.3 32 28.3S47.8 33.2 47.8 42C47.8 49.3 41.3 53.6 32 53.6S16.2 49.3 16.2 42Z";
const legs =
  "M19 46.5C15 45.8 12 47.3 10.5 50.5M20.5 49.3C17.3 49.8 15.4 51.7 15 54.7M24 51.8C22.3 53 21.6 54.6 21.9 56.8";
/**
 * Starts inside the shell, which is painted later and hides the joint.
 */
const arm = "M18.5 40.5C15 40.3 12.6 38.3 12.2 34";
/**
 * Turns x into 64 - x, about the middle of the viewBox at 32: the arm's end at 12.2 comes to 51.8.
 */
const mirrored = "matrix(-1 0 0 1 64 0)";

interface CrabProps {
  /** Pixels; the drawing is a little wider than tall, centred in the square */
  readonly size?: number;
  /** A light rim, as on a sticker */
  readonly halo?: boolean;
  /**
   * Adds a class to the svg and changes no shape. Both drawings contain the group with the class
   * "claw", so it can be set at any size.
   */
  readonly wave?: boolean;
  readonly className?: string;
}

/** Below this many pixels the full drawing would blur. */
const smallest = 32;

/** The studio itself. */
export function CrabIcon({ size = 24, halo = true, wave = false, className = "" }: CrabProps) {
  // A url(#…) looks through the whole page, so with fixed names several crabs would share the
  // gradients of one, and lose them when that one goes or is hidden.
  const id = useId();
  // The viewBox is 56 by 52, so the width decides the scale: at 24 pixels a unit is 24 / 56, about
  // 0.43 pixels, and a little room stays free above and below.
  return (
    <svg
      className={`vd-crab ${wave ? "wave" : ""} ${className}`}
      width={size}
      height={size}
      viewBox="4 6 56 52"
      aria-hidden="true"
    >
      <defs>
        <linearGradient id={`${id}shell`} x2="0" y2="1">
          <stop stopColor="#ffa8c3" />
          <stop offset="1" stopColor="#f0628c" />
        </linearGradient>
        <linearGradient id={`${id}claw`} x2="1" y2="1">
          <stop stopColor="#ffb3cb" />
          <stop offset="1" stopColor="#ee5f89" />
        </linearGradient>
      </defs>
      {size < smallest ? <SmallCrab id={id} /> : <WholeCrab id={id} halo={halo} />}
    </svg>
  );
}

/** Flat shapes without outlines, with the pupils on whole pixels at 24 */
const SmallCrab = ({ id }: { readonly id: string }) => (
  <>
    <g fill="none" stroke="#f0628c" strokeWidth="2.6" strokeLinecap="round">
      <path d="M19 47C15 46.5 12.5 48.5 11.5 51.5M23.5 51C21 52 20 53.5 20 56" />
      <path d="M19 47C15 46.5 12.5 48.5 11.5 51.5M23.5 51C21 52 20 53.5 20 56" transform={mirrored} />
      <path d={arm} />
      <path d={arm} transform={mirrored} />
      <path d="M26 30V25M38 30V25" />
    </g>
    <Claws id={id} />
    <path d={shell} fill={`url(#${id}shell)`} />
    <g fill="#fff">
      <circle cx="25" cy="21.2" r="5.4" />
      <circle cx="39" cy="21.2" r="5.4" />
    </g>
    <g fill="#1b1424">
      <circle cx="26" cy="21.5" r="2.7" />
      <circle cx="38" cy="21.5" r="2.7" />
    </g>
    <path
      d="M28 41.8C29.5 44.5 34.5 44.5 36 41.8"
      fill="none"
      stroke="#1b1424"
      strokeWidth="2.4"
      strokeLinecap="round"
    />
  </>
);

/**
 * Only the left claw is in a group with a class, so it can turn without the other, about a point
 * near the arm's start. The right one has the move already mirrored: 64 - (x + 1.2) is 62.8 - x.
 */
const Claws = ({ id }: { readonly id: string }) => (
  <>
    <g className="claw" style={{ transformOrigin: "18px 37px" }}>
      <path d={claw} fill={`url(#${id}claw)`} transform="translate(1.2 3.4)" />
    </g>
    <path d={claw} fill={`url(#${id}claw)`} transform="matrix(-1 0 0 1 62.8 3.4)" />
  </>
);

/**
 * Paints one body twice: first with a wide light stroke, then with a narrow dark one. What remains
 * of the halo is a rim of (4.8 - 1.9) / 2 = 1.45 units around the outline.
 */
function WholeCrab({ id, halo }: { readonly id: string; readonly halo: boolean }) {
  // The body sets no stroke colour or width itself, because each use passes its own down by
  // inheritance. A stroke written on a shape in there would win over both.
  const body = `${id}body`;
  return (
    <>
      <defs>
        <g id={body} strokeLinecap="round" strokeLinejoin="round">
          <g fill="none">
            <path d={legs} />
            <path d={legs} transform={mirrored} />
            <path d={arm} />
            <path d={arm} transform={mirrored} />
            <path d="M27.5 30L26.1 24M36.5 30L37.9 24" />
          </g>
          <Claws id={id} />
          <path d={shell} fill={`url(#${id}shell)`} />
          <g fill="#fff">
            <circle cx="25.6" cy="20.8" r="4.7" />
            <circle cx="38.4" cy="20.8" r="4.7" />
          </g>
        </g>
      </defs>
      {halo && <use href={`#${body}`} stroke="#f6eefc" strokeWidth="4.8" opacity=".9" />}
      <use href={`#${body}`} stroke="#1b1424" strokeWidth="1.9" />
      <Face />
    </>
  );
}

/**
 * Lies outside the body so that neither stroke of WholeCrab reaches it. The lights in the eyes are
 * not mirrored: both sit 0.9 right of and 1 above their pupil, as from one lamp. The spark reaches
 * x = 65.5, beyond the viewBox's edge at 60, so it shows whole only while the svg doesn't clip.
 */
const Face = () => (
  <>
    <g fill="#1b1424">
      <circle cx="26.4" cy="21.3" r="2.5" />
      <circle cx="37.6" cy="21.3" r="2.5" />
    </g>
    <g fill="#fff">
      <circle cx="27.3" cy="20.3" r=".9" />
      <circle cx="38.5" cy="20.3" r=".9" />
      <circle cx="30.7" cy="31.2" r=".8" opacity=".55" />
    </g>
    <g fill="#b9a2ff" opacity=".8">
      <ellipse cx="22.6" cy="42.6" rx="2.8" ry="1.8" />
      <ellipse cx="41.4" cy="42.6" rx="2.8" ry="1.8" />
    </g>
    <g fill="none" strokeWidth="1.7" strokeLinecap="round">
      <path d="M28.4 42.2C29.9 45.2 34.1 45.2 35.6 42.2" stroke="#1b1424" />
      <path d="M20.6 36.2C22.2 33.5 24.7 32 27.6 31.5" stroke="#fff" opacity=".7" />
    </g>
    <path
      className="spark"
      style={{ transformOrigin: "61px 16px" }}
      d="M61 11.5C61.45 14.8 62.2 15.55 65.5 16C62.2 16.45 61.45 17.2 61 20.5C60.55 17.2 59.8 16.45 56.5 16C59.8 15.55 60.55 14.8 61 11.5Z"
      fill="#ffe9a8"
    />
  </>
);
