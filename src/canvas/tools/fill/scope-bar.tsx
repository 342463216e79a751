import { altKey } from "../../../base/platform.ts";
import { SegmentedControl } from "../../../kit/index.ts";
import { BarHint, ColourChip, OptionBox, OptionSlider, ToolTitle, useOption } from "../bar-parts.tsx";

export function FillBar() {
  return (
    <>
      <ToolTitle>Fill</ToolTitle>
      <ColourChip />
      <BarHint>
        {`Click a shape to fill it · click where shapes overlap to paint just that piece · ${altKey}-click colours the outline`}
      </BarHint>
    </>
  );
}

const sources = [
  { value: "all", label: "All layers" },
  { value: "layer", label: "Selected layer" },
] as const;

export function BucketBar() {
  const [sample, setSample] = useOption("bucketSample");
  return (
    <>
      <ToolTitle />
      <ColourChip />
      <OptionSlider option="bucketTolerance" label="Tolerance" min={0} max={160} />
      <OptionSlider
        option="bucketGrow"
        label="Tuck under lines"
        min={0}
        max={6}
        format={(value) => `${value} px`}
      />
      <SegmentedControl label="Looks at" value={sample} options={sources} onChange={setSample} />
      <OptionBox option="bucketContiguous" label="Contiguous" />
      <OptionBox option="bucketUnder" label="Under selected layer" />
      <BarHint>Fills land on their own layer · keep it selected to keep colouring on it</BarHint>
    </>
  );
}
