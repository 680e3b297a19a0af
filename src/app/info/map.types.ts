/** An office or a machine of the bank, with whatever else the bank tells about it. */
export interface MapItem {
  readonly objname?: string;
  readonly addr?: string;
  /** "01" is an office. */
  readonly typecode?: string;
  /** Its kind, and the name of its tab. */
  readonly typeCaption?: string;
  /** The region. */
  readonly addinfo?: string;
  readonly services?: readonly string[];
  readonly latitude?: number | string;
  readonly longitude?: number | string;
  readonly worktime?: string;
  readonly phone?: string;
  /** Everything the bank told about it, in capitals. */
  searchString?: string;
  /** Metres from where the customer was last seen. */
  distance?: number;
}

export interface MapFilter {
  readonly region?: string | null;
  readonly services: readonly string[];
}

/** Latitude and longitude in degrees. */
export type MapPosition = readonly [number, number];

export interface MapUserPosition {
  readonly position: MapPosition;
}
