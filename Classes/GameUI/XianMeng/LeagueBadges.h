#pragma once

// The league's slots for badges, as the NoticeManager numbers them. All are the home's but the applicants' tab.
enum LeagueBadge { kMembersBadge, kApplicantsBadge, kShrineBadge, kTreeBadge, kTrialBadge };
