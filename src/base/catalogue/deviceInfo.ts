interface ListedDevice {
  model_number?: string | null;
  model_variant?: string | null;
  serial_number?: string | null;
  name?: string | null;
  hw_version?: string | null;
  manifest_version?: string | null;
  esp_version?: string | null;
}

/** An appliance's identity as its record keeps it, from the devices service's words. */
export const getDeviceInfo = (listed: ListedDevice) => ({
  hw_version: listed.hw_version ?? undefined,
  manifest_version: listed.manifest_version ?? undefined,
  esp_rev: listed.esp_version ?? undefined,
  model_number: listed.model_number ?? undefined,
  model_variant: listed.model_variant ?? undefined,
  serial_number: listed.serial_number ?? undefined,
  device_name: listed.name ?? undefined,
});
