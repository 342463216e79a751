import type { Sample } from "../../../tests/sheet/sample.ts";
import { toolCursors } from "./cursors.ts";

/** Every cursor at three times its size, on dark and on light art. */
export default Object.entries(toolCursors).map(([name, cursor]): Sample => {
  const picture = /^url\("(.*?)"\)/.exec(cursor)![1];
  return {
    name,
    render: () => (
      <div style={{ display: "flex" }}>
        {["#10232e", "#f4cdb4"].map((background) => (
          <div key={background} style={{ background, padding: 8 }}>
            <img src={picture} alt="" width={72} height={72} />
          </div>
        ))}
      </div>
    ),
  };
});
