/** What the bank switches and sets for the app, by resource. The demo bank answers from the same list. */
export const ServerSettingKeys = {
  'SERVICES/FL': [
    'PAY/CREDIT',
    'PAY/INVOICE',
    'PAY/SELF_CONVERSION',
    'PAY/SELF_FREE',
    'PAY/SERVICE',
    'PAY/TRANSFER_CURR',
    'PAY/TRANSFER_RUR',
    'QR',
    'REQUEST/CHANGE_CARD_PIN_CODE',
    'REQUEST/CLOSE_ACC',
    'REQUEST/CLOSE_CARD',
    'REQUEST/CLOSE_CONTR',
    'REQUEST/LOCK_CARD',
    'REQUEST/OPEN_ACC',
    'REQUEST/OPEN_ADDIT_CARD',
    'REQUEST/OPEN_CARD',
    'REQUEST/OPEN_CONTR',
    'REQUEST/OPEN_CREDIT',
    'REQUEST/REOPEN_CARD',
    'REQUEST/REPAYMENT_CREDIT',
    'REQUEST/UNLOCK_CARD',
    'REQUEST/UPDATE_ACC_LIMITS',
    'SBP/AGREEMENT',
    'SBP/DEL_BANK_NAME',
    'SBP/DEL_DEFAULT_BANK',
    'SBP/LINK_PAY',
    'SBP/PAY/INVOICE',
    'SBP/SBP_REQUEST_PULL',
    'SBP/SET_DEFAULT_BANK',
    'SBP/SET_PAYMENT_DEFAULT',
    'SBP/SET_PULL_BANKS',
    'SBP/TRANSFER_BY_PHONE',
    'SBP/TRANSFER_BY_QRCODE',
    'OTHER/DOC_MAKER',
    'OTHER/PAYMENT_SCHEDULE',
    'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/ENABLE',
    'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/TEXT',
    'ATTACH/MAX_TOTAL_SIZE',
    'ATTACH/FILESIZE_UNIT',
  ],
  'SERVICES/EXTERNAL': ['CMS/CMS_URL_COCKPIT', 'IQCHANNELS/ENABLED', 'IQCHANNELS/URL', 'DA_DATA/ENABLED'],
  'SERVICES/COMMON': ['GADGET/EXCHANGE_RATES'],
  'SERVICES/PFM': ['PFM/ENABLED'],
} as const;

export type ServerResource = keyof typeof ServerSettingKeys;
export type ServerSettingKey<R extends ServerResource = ServerResource> = (typeof ServerSettingKeys)[R][number];

/** The switches of the Faster Payments System by what they allow. */
export const SbpPermission = {
  Agreement: 'SBP/AGREEMENT',
  SetPullBanks: 'SBP/SET_PULL_BANKS',
  SetPaymentDefault: 'SBP/SET_PAYMENT_DEFAULT',
  SetDefaultBank: 'SBP/SET_DEFAULT_BANK',
  DelDefaultBank: 'SBP/DEL_DEFAULT_BANK',
  TansferByQrcode: 'SBP/TRANSFER_BY_QRCODE',
  LinkPay: 'SBP/LINK_PAY',
  DeletBankNameSbp: 'SBP/DEL_BANK_NAME',
} as const satisfies Record<string, ServerSettingKey<'SERVICES/FL'>>;
export type SbpPermission = keyof typeof SbpPermission;
