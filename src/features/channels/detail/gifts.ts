import { defineStore } from 'pinia'

/** The ids of cash gifts that points have paid for and no link has carried yet, by the `key` of their offer. */
export const useGiftStore = defineStore('cash_gifts', () => ({ unspent: new Map<string, string>() }))
