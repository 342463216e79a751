/** Metres that things move at a time while they snap */
export const moveStep = 0.25;

export const snapped = (value: number, step: number, isOn: boolean): number =>
  isOn ? Math.round(value / step) * step : value;
