interface ListedDevice {
  model_number?: string | null;
  model_variant?: string | null;
  serial_number?: string | null;
  name?: string | null;
  hw_version?: string | null;
  manifest_version?: string | null;
  esp_version?: string | null;
}

/** Converts an appliance's identity from the devices service's format to that of the appliance's record. */
export const getDeviceInfo = (listed: ListedDevice) => ({
  hw_version: listed.hw_version ?? undefined,
  manifest_version: listed.manifest_version ?? undefined,
  esp_rev: listed.esp_version ?? undefined,
  model_number: listed.model_number ?? undefined,
  model_variant: listed.model_variant ?? undefined,
  serial_number: listed.serial_number ?? undefined,
  device_name: listed.name ?? undefined,
});
