/*
 * Lists what access can be granted to, each entry pairing a key text with the actions that make
 * sense for it. Code picks an entry by its constant name and uses the text to look into a user's
 * permissions. The texts have three parts, from the area down to the detail, but they can't be
 * worked out from the names: `ISSUETRACKER_ISSUES_ADD_CATEGORY` stands for
 * 'issue-tracker:assignment:create-category', and `APPLICATION_REPORT_ALLOW_GALLERY` for a text
 * under 'photo-source'. Changing a text cuts the entry off from permissions stored under the old
 * one, while renaming a constant affects just the code.
 */
import { Permission } from './permissions';

/**
 * Short names for the actions used in the rows below. An entry ending in 'all' doesn't include the
 * actions of its neighbours: 'admin:user:all' has no Delete, which stands under 'admin:user:role',
 * and 'issue-tracker:issues:all' admits View alone, so approving an issue needs its own entry. `as
 * const` keeps the exact texts and actions in the type, and `satisfies` checks the shape of each
 * row without widening it. The list type there has to be `readonly`, since `as const` makes
 * readonly lists that a plain array type would refuse.
 */
const { Create, View, Edit, Delete } = Permission;

/** Every access resource with the actions that it admits. The permission map of a user is keyed by the `resource` texts. */
export const RoleResources = {
  SETTING_PERMISSION_GENERAL_ALL: { resource: 'setting-permission:general:all', permission: [View, Edit] },
  SETTING_PERMISSION_ACCESS_ALL: { resource: 'setting-permission:access:all', permission: [View, Edit] },
  SETTING_PERMISSION_ROLE_MANAGER_ALL: { resource: 'setting-permission:role-manager:all', permission: [View, Edit] },
  SETTING_PERMISSION_INTEGRATION_ALL: { resource: 'setting-permission:integration:all', permission: [Create, View] },
  SETTING_PERMISSION_FEDERATED_ALL: { resource: 'setting-permission:federated:all', permission: [View, Edit] },

  ADMIN_DEPARTMENT_ALL: { resource: 'admin:department:all', permission: [Create, View, Edit, Delete] },
  ADMIN_QUESTIONNAIRE_ALL: { resource: 'admin:questionnaire:all', permission: [Create, View, Edit, Delete] },
  ADMIN_USER_ALL: { resource: 'admin:user:all', permission: [Create, View, Edit] },
  ADMIN_USER_ROLE: { resource: 'admin:user:role', permission: [Edit, Delete] },
  ADMIN_SITES_ALL: { resource: 'admin:sites:all', permission: [Create, View, Edit, Delete] },
  ADMIN_SITES_REPORTING_SCHEDULE: {
    resource: 'admin:sites:reporting-schedule',
    permission: [Create, View, Edit, Delete],
  },
  ADMIN_SITES_REPORT: { resource: 'admin:sites:report', permission: [View] },
  ADMIN_INVENTORY_ALL: { resource: 'admin:inventory:all', permission: [Create, View, Edit, Delete] },
  ADMIN_STOCKAUDIT_SCHEDULER_ALL: {
    resource: 'admin:stock-audit-scheduler:all',
    permission: [Create, View, Edit, Delete],
  },
  ADMIN_PURCHASEORDER_ALL: { resource: 'admin:purchase-order:all', permission: [Create, View] },
  ADMIN_PURCHASEORDER_PRINT: { resource: 'admin:purchase-order:print', permission: [View] },
  ADMIN_NONOPERATIONALDAYS_ALL: { resource: 'admin:non-operational-days:all', permission: [View] },
  ADMIN_NONOPERATIONALDAYS_CUSTOM: { resource: 'admin:non-operational-days:custom', permission: [View] },
  ADMIN_DOWNLOADMANAGER_ALL: { resource: 'admin:download-manager:all', permission: [View] },
  ADMIN_DOWNLOADMANAGER_CUSTOM: { resource: 'admin:download-manager:custom', permission: [View] },
  ADMIN_SALESTARGET_ALL: { resource: 'admin:sales-target:all', permission: [Create, View, Edit] },
  ADMIN_PROMOTION_ALL: { resource: 'admin:promotion:all', permission: [Create, View] },
  ADMIN_BROADCAST_ALL: { resource: 'admin:broadcast:all', permission: [Create, View] },
  ADMIN_CUSTOMERFEEDBACK_CAMPAIGN: { resource: 'admin:customer-feedback:campaign', permission: [Create, View, Edit] },
  ADMIN_CUSTOMERFEEDBACK_QR: { resource: 'admin:customer-feedback:qr', permission: [View] },
  ADMIN_CUSTOMERFEEDBACK_REPORT: { resource: 'admin:customer-feedback:report', permission: [View] },

  DASHBOARD_OVERVIEW_ALL: { resource: 'dashboard:overview:all', permission: [View] },
  DASHBOARD_TRENDS_ALL: { resource: 'dashboard:trends:all', permission: [View] },
  DASHBOARD_SITES_ALL: { resource: 'dashboard:sites:all', permission: [View] },
  DASHBOARD_ISSUES_ALL: { resource: 'dashboard:issues:all', permission: [View] },
  DASHBOARD_USERS_ALL: { resource: 'dashboard:users:all', permission: [View] },
  DASHBOARD_INVENTORY_ALL: { resource: 'dashboard:inventory:all', permission: [View] },
  DASHBOARD_SITEWITHLOWSTOCK_ALL: { resource: 'dashboard:site-with-low-stock:all', permission: [View] },
  DASHBOARD_SALESCALCULATIONS_ALL: { resource: 'dashboard:sales-calculations:all', permission: [View] },
  DASHBOARD_ISSUETRACKER_ALL: { resource: 'dashboard:issue-tracker:all', permission: [View] },

  ISSUETRACKER_ISSUES_ALL: { resource: 'issue-tracker:issues:all', permission: [View] },
  ISSUETRACKER_ISSUES_APPROVE: { resource: 'issue-tracker:issues:approve', permission: [Edit] },
  ISSUETRACKER_ISSUES_CREATE_ISSUE: { resource: 'issue-tracker:assignment:create-issue', permission: [Create] },
  ISSUETRACKER_ISSUES_UPDATE_STATUS: { resource: 'issue-tracker:assignment:update-status', permission: [Edit] },
  ISSUETRACKER_ISSUES_ASSIGN_DEPARTMENT: { resource: 'issue-tracker:assignment:department', permission: [Edit] },
  ISSUETRACKER_ISSUES_ASSIGN_USER: { resource: 'issue-tracker:assignment:assign-user', permission: [Edit] },
  ISSUETRACKER_ISSUES_CHANGE_DUE_DATE: { resource: 'issue-tracker:assignment:change-due-date', permission: [Edit] },
  ISSUETRACKER_ISSUES_ADD_MEMBER: { resource: 'issue-tracker:assignment:add-member', permission: [Create] },
  ISSUETRACKER_ISSUES_ADD_CATEGORY: { resource: 'issue-tracker:assignment:create-category', permission: [Create] },

  FMCG_JOURNEY_PLAN_ALL: { resource: 'fmcg:journey-plan:all', permission: [Create, View, Edit, Delete] },
  FMCG_COMPETITOR_ANALYSIS_ALL: { resource: 'fmcg:competitor-analysis:all', permission: [Create, View, Edit, Delete] },

  APPLICATION_REPORT_ADHOC: { resource: 'application:report:adhoc', permission: [Create, View] },
  APPLICATION_REPORT_ALLOW_LIVE_CAMERA: { resource: 'application:photo-source:live-camera', permission: [Create] },
  APPLICATION_REPORT_ALLOW_GALLERY: { resource: 'application:photo-source:allow-gallery', permission: [Create] },

  AUTHENTICATION_FEDERATED_ALL: { resource: 'authentication:federated:all', permission: [Create, View, Edit, Delete] },

  DATAVISIBILITY_RULES_ALL: { resource: 'data-visibility:rules:all', permission: [View] },
  DATAVISIBILITY_RULES_SPECIFIC_SITE_DEPT: { resource: 'data-visibility:rules:specific-site-dept', permission: [View] },
  DATAVISIBILITY_RULES_SPECIFIC_SITE: { resource: 'data-visibility:rules:specific-site', permission: [View] },
  DATAVISIBILITY_RULES_SPECIFIC_DEPT: { resource: 'data-visibility:rules:specific-dept', permission: [View] },
} as const satisfies Record<string, { resource: string; permission: readonly Permission[] }>;
