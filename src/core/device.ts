import { device, DeviceCountryModule, Localization } from '@platform';

export { device };

export const getCountry = (): string => Localization.country;

/** Returns the country of the network or the SIM card. Requests send it as part of their language. */
export const getCountryCode = (): string => DeviceCountryModule.countryCode;
