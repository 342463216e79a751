/*
 * Shows the filters of the selection as a stack of rows, with a picker for adding more. Changes
 * leave as functions from one list of filters to the next, not as finished lists, so that the
 * caller can run them on the list of each layer. Rows therefore find their filter by id and not by
 * its place on screen. Gesture calls are passed through to the sliders and colour fields.
 */
import type { Filter } from "../../design/records/index.ts";
import {
  CheckBox,
  ColourField,
  type GestureCalls,
  Popover,
  SegmentedControl,
  Slider,
} from "../../kit/index.ts";
import { fieldsOf } from "../../pickers/parts/fields-of.ts";
import { moved, OrderButtons } from "../../pickers/parts/order-buttons.tsx";
import { percentText } from "../../pickers/parts/texts.ts";
import { createFilter, type FilterSetting, filterInfo } from "../../render/photo/filter-catalogue.ts";
import { ColourTable, firstTable } from "./colour-table.tsx";
import { FilterPicker } from "./filter-picker.tsx";

type Filters = readonly Filter[];

interface FilterStackProps extends GestureCalls {
  readonly filters: Filters;
  /** What a change does to the filters of a layer: other layers keep all that it doesn't touch. */
  readonly onEdit: (edit: (filters: Filters) => Filters) => void;
}

/** Filters in the order in which they run. The picture itself stays as it is. */
export function FilterStack({ filters, onEdit, ...gesture }: FilterStackProps) {
  return (
    <>
      {filters.map((filter, index) => (
        <FilterRow
          key={filter.id}
          filter={filter}
          onChange={(patch) =>
            onEdit((own) => own.map((each) => (each.id === filter.id ? { ...each, ...patch } : each)))
          }
          {...gesture}
        >
          <OrderButtons
            index={index}
            count={filters.length}
            name={filterInfo(filter.kind).name}
            onMove={(to) =>
              onEdit((own) => {
                // The place is looked up in the list being edited, as the same filter may stand
                // elsewhere there than in the list shown. A list without it is returned unchanged.
                const from = own.findIndex(({ id }) => id === filter.id);
                return from < 0 ? own : moved(own, from, to);
              })
            }
            onRemove={() => onEdit((own) => own.filter(({ id }) => id !== filter.id))}
          />
        </FilterRow>
      ))}
      <div className="vm3-chips">
        <Popover icon="plus" label="Add a filter">
          {(close) => (
            <FilterPicker
              onPick={(kind) => {
                // Made once, outside the edit: every list that the edit runs on gets the same
                // filter with the same id, and later edits by id find it in all of them.
                const filter = { ...createFilter(kind), ...(kind === "lut" && firstTable) };
                onEdit((own) => [...own, filter]);
                close();
              }}
            />
          )}
        </Popover>
      </div>
      {filters.length > 0 && (
        <p className="vm3-hint">
          Filters run top to bottom and never change the original — switch one off or remove it any time.
        </p>
      )}
    </>
  );
}

interface FilterRowProps extends GestureCalls {
  readonly filter: Filter;
  readonly onChange: (patch: Partial<Filter>) => void;
  readonly children: React.ReactNode;
}

/**
 * The catalogue entry of the kind decides which controls a row has. Switching a filter off hides
 * its settings but changes nothing except on, so they are there again when it is switched back.
 */
function FilterRow({ filter, onChange, children, ...gesture }: FilterRowProps) {
  const { name, size, angle, modes, colours, colourLabels, defaults } = filterInfo(filter.kind);
  // A filter without the field counts as on; only an explicit false turns it off.
  const on = filter.on !== false;
  const field = fieldsOf(filter, onChange, gesture);
  // The value given after the spread replaces the one from field. It falls back from the filter to
  // the defaults of its kind, then to min for a size and 0 for an angle. A stored 0 is kept, since
  // ?? passes over only null and undefined.
  const range = ({ key, label, min, max, unit }: FilterSetting) => (
    <Slider
      label={label}
      min={min}
      max={max}
      format={(value) => (key === "angle" ? `${value}°` : unit ? `${value} ${unit}` : `${value}`)}
      {...field(key)}
      value={filter[key] ?? defaults[key] ?? (key === "size" ? min : 0)}
    />
  );
  return (
    <div className={`vm3-stacked ${on ? "" : "off"}`}>
      <header>
        <CheckBox label={name} checked={on} onChange={(checked) => onChange({ on: checked })} />
        {children}
      </header>
      {on && (
        <>
          {filter.kind === "lut" && <ColourTable filter={filter} onChange={onChange} />}
          <div className="vm3-two">
            <Slider label="Strength" min={0} max={100} format={percentText} {...field("amount")} />
            {size && range(size)}
            {angle && range(angle)}
            {colours?.map((usual, place) => {
              // The filter's list may be missing or shorter than the catalogue's. A change writes
              // a full list: with two usual colours and only the first one stored, changing the
              // second keeps the first, and changing the first fills the second with its usual
              // colour.
              const own = filter.colours ?? colours;
              return (
                <ColourField
                  key={place}
                  label={colourLabels?.[place] ?? `Colour ${place + 1}`}
                  value={own[place] ?? usual}
                  onChange={(colour) =>
                    onChange({
                      colours: colours.map((each, at) => (at === place ? colour : (own[at] ?? each))),
                    })
                  }
                  {...gesture}
                />
              );
            })}
          </div>
          {modes && (
            <SegmentedControl
              label={`${name} style`}
              options={modes}
              {...field("mode")}
              value={filter.mode ?? defaults.mode ?? modes[0].value}
            />
          )}
        </>
      )}
    </div>
  );
}
