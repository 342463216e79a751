import { expect, test } from "vitest";
import { isSafeSvg } from "./svg-safety.ts";
import { isEndlessSvg } from "./svg-weight.ts";

test.each<[boolean, string]>([
  [
    true,
    `<svg><!-- <script> --><text class="on">one = two; JavaScript: a book</text><use xlink:href="#a"/></svg>`,
  ],
  [
    true,
    `<svg><style><![CDATA[ a > b { fill: red } ]]></style><image href="data:image/png;base64,AA"/></svg>`,
  ],
  [false, `<svg><svg:script>x</svg:script></svg>`],
  [false, `<svg><g title="a > b" ONLOAD = 'x()'/></svg>`],
  [false, `<svg><a xlink:href=" java&#115;cript:x()"/></svg>`],
  [false, `<svg><image href="//example.org/a.png"/></svg>`],
  [false, `<!DOCTYPE svg [<!ENTITY a "<script/>">]><svg>&a;</svg>`],
])("safe: %s for %s", (safe, markup) => expect(isSafeSvg(markup)).toBe(safe));

test("a drawing that multiplies its own parts is known before a browser draws it", () => {
  const levels = (count: number) => {
    const group = (level: number) =>
      `<g id="a${level}">${`<use xlink:href='#a${level - 1}'/>`.repeat(10)}</g>`;
    const groups = Array.from({ length: count }, (_, index) => group(index + 1)).join("");
    return `<svg><circle id="a0"/>${groups}<use href="#a${count}"/></svg>`;
  };
  expect(isEndlessSvg(levels(3))).toBe(false);
  expect(isEndlessSvg(levels(7))).toBe(true);
  expect(isEndlessSvg(`<svg><g id="a"><use href="#a"/><use href="#a"/></g></svg>`)).toBe(false);
});
