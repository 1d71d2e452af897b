import { device, DeviceCountryModule, Localization } from '@platform';

export { device };

export const getCountry = (): string => Localization.country;

/** The country that the network or the SIM names; part of the language that requests ask for. */
export const getCountryCode = (): string => DeviceCountryModule.countryCode;
