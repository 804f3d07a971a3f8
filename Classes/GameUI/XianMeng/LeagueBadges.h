#pragma once

// The league's slots for badges, as the NoticeManager numbers them. All belong to the league's home, except the
// applicants' tab.
enum LeagueBadge { kMembersBadge, kApplicantsBadge, kShrineBadge, kTreeBadge, kTrialBadge };
