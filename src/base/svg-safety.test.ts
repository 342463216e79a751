import { expect, test } from "vitest";
import { isSafeSvg } from "./svg-safety.ts";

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
