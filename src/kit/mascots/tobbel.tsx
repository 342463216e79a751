/*
 * Draws the owl as inline SVG, with glasses on top if wanted, both in one group so that they move
 * together. Paired parts are written for the left and go through Both, which repeats them at 480 -
 * x, about the middle at 240. The belly's feathers are worked out once, when the module loads.
 * SmallTobbel decides by size: below 40 pixels the owl keeps still and has no glasses, from 40 on
 * it has both. No shape refers to an id, so any number of owls can share a page.
 */
import type { ReactNode } from "react";
import "./mascots.css";

interface TobbelProps {
  /** Pixels */
  readonly size?: number;
  /**
   * Laid over the finished owl; the eyes beneath are drawn either way.
   */
  readonly glasses?: boolean;
  /** Doesn't hover */
  readonly still?: boolean;
  readonly className?: string;
}

/** The owl of the 3D application. */
export function TobbelMascot({ size = 64, glasses = true, still = false, className = "" }: TobbelProps) {
  // The viewBox is taller than wide, so the height decides the scale: at 64 pixels the drawing is
  // about 57 wide and centred, as 240 is the middle of 64 to 416.
  return (
    <svg
      className={`vd-owl ${still ? "still" : ""} ${className}`}
      width={size}
      height={size}
      viewBox="64 52 352 392"
      aria-hidden="true"
    >
      <g className="hover">
        <Owl />
        {glasses && <Glasses />}
      </g>
    </svg>
  );
}

/** In tabs and doors: too small for glasses, and without a rest there is no reading beside it */
export const SmallTobbel = ({ size = 18 }: { readonly size?: number }) => (
  <TobbelMascot size={size} still={size < 40} glasses={size >= 40} />
);

/** The drawing is symmetric: half of it is written down. */
const Both = ({ children }: { readonly children: ReactNode }) => (
  <>
    {children}
    <g transform="matrix(-1 0 0 1 480 0)">{children}</g>
  </>
);

/** Rows of round feathers on the belly */
const feathers = Array.from({ length: 5 }, (_, row) => {
  // Rows of 5 and 4 by turns, which sets every other row off by half a space.
  const count = 5 - (row % 2);
  return Array.from({ length: count }, (_, place) => {
    // Centres the row on 240: five feathers stand from 172 to 308, four from 189 to 291, 34 apart.
    const x = 240 + (place - (count - 1) / 2) * 34;
    // A half circle, 26 wide, that hangs down from its two ends; the sweep flag 0 takes it below.
    // Rows follow each other by 25, from 280 to 380.
    return `M${x - 13} ${280 + row * 25}a13 13 0 0 0 26 0`;
  }).join("");
}).join("");

/**
 * The order is the depth: feet behind the body, belly over it, then wings and eyes, with tuft and
 * beak last because they overlap the pale discs around the eyes. Those discs overlap each other
 * too, from 228 to 252, where the mirrored one lies on top. The lights in the eyes are mirrored as
 * well.
 */
function Owl() {
  return (
    <>
      <Both>
        <path
          d="M196 420c-18-4-30 2-32 14c12-6 18 0 22 4c4-8 10-10 16-2c8-10 14-8 20-2c0-10-8-18-26-14z"
          fill="#f08a3c"
        />
      </Both>
      <path
        d="M240 96C152 96 104 164 104 262C104 366 158 428 240 428S376 366 376 262C376 164 328 96 240 96Z"
        fill="#8b5738"
      />
      <Both>
        <path d="M112 78C104 112 108 146 122 168L186 112C160 108 132 98 112 78Z" fill="#6e3f28" />
        <path d="M126 104C126 122 130 138 136 148L168 120C152 117 138 112 126 104Z" fill="#e39a6a" />
      </Both>
      <path
        d="M240 236C186 236 162 276 162 324C162 382 194 418 240 418S318 382 318 324C318 276 294 236 240 236Z"
        fill="#f7dcae"
      />
      <path d={feathers} fill="none" stroke="#d99b5f" strokeWidth="6" strokeLinecap="round" />
      <Both>
        <path
          d="M112 232C86 264 84 330 112 378C122 394 138 398 146 388C160 350 156 288 136 238Z"
          fill="#6e3f28"
        />
        <path
          d="M104 300c10 8 24 8 34 0M106 332c10 8 24 8 34 0M114 362c8 7 18 7 27 1"
          fill="none"
          stroke="#a86d45"
          strokeWidth="6"
          strokeLinecap="round"
        />
        <circle cx="184" cy="196" r="68" fill="#fbe8c8" />
        <circle cx="188" cy="198" r="46" fill="#f4b04c" />
        <circle cx="192" cy="198" r="32" fill="#2b1a10" />
        <circle cx="203" cy="186" r="11" fill="#fff" />
        <circle cx="182" cy="210" r="5" fill="#fff" />
      </Both>
      <path d="M240 96C222 118 216 140 240 176C264 140 258 118 240 96Z" fill="#6e3f28" />
      <path
        d="M240 206C224 206 216 218 222 232C228 246 236 254 240 260C244 254 252 246 258 232C264 218 256 206 240 206Z"
        fill="#ef7d33"
      />
      <path
        d="M226 222C234 216 246 216 254 222"
        fill="none"
        stroke="#b3491d"
        strokeWidth="5"
        strokeLinecap="round"
      />
    </>
  );
}

/** For watching films in 3D */
function Glasses() {
  // Written out for both sides, since the lenses differ in colour and Both would repeat the red
  // one. They let the eyes show through. The glints are the same stroke moved by 148, not
  // mirrored.
  return (
    <>
      <g stroke="#2b1a10" strokeWidth="14" fill="none">
        <path d="M106 176L78 160M374 176L402 160" strokeLinecap="round" />
        <path d="M218 190Q240 176 262 190" />
        <rect x="108" y="146" width="116" height="98" rx="26" fill="#ff3b5c" fillOpacity=".72" />
        <rect x="256" y="146" width="116" height="98" rx="26" fill="#22d3ee" fillOpacity=".72" />
      </g>
      <path
        className="glint"
        d="M128 186C130 174 138 168 150 166M276 186C278 174 286 168 298 166"
        fill="none"
        stroke="#fff"
        strokeWidth="8"
        strokeLinecap="round"
      />
    </>
  );
}
