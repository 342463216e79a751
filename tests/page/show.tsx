import type { ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { onTestFinished } from "vitest";
import "../../src/kit/tokens.css";

/** Puts a piece of the interface into the test's page, and takes it away when the test is over. */
export function show(node: ReactNode): HTMLElement {
  const place = document.createElement("div");
  place.style.cssText = "width: 320px; padding: 16px";
  document.body.append(place);
  const root = createRoot(place);
  flushSync(() => root.render(node));
  onTestFinished(() => {
    root.unmount();
    place.remove();
  });
  return place;
}

/** The element with this accessible name */
export function named<Kind extends HTMLElement = HTMLElement>(
  name: string,
  within: ParentNode = document,
): Kind {
  const found = [...within.querySelectorAll<Kind>("button, input, select, [role], [aria-label]")].find(
    (element) => (element.getAttribute("aria-label") ?? element.textContent)?.trim() === name,
  );
  if (!found) throw new Error(`Nothing here is called “${name}”.`);
  return found;
}
