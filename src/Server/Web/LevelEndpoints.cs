/*
 * Answers three GET routes under /api/xp_level: a profile's level, the XP limits of a level, and
 * both together with the badge image of each level from 0 to Levels.Top. The routes that take a
 * profile_id look it up through Find on each request.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Serves levels, the XP that each of them requires, and their badges.</summary>
sealed class LevelEndpoints : IWebEndpoints
{
    public void Map(IEndpointRouteBuilder routes, GameServer server)
    {
        var levels = routes.MapGroup("/api/xp_level");
        levels.MapGet("/level/", (int profile_id) => Results.Json(Find(server, profile_id).Level));
        levels.MapGet("/xp_limits_data/", (int level) => Results.Json(Levels.LimitsOf(level), JsonText.Options));
        levels.MapGet("/init_data/", (int profile_id, HttpContext context) =>
        {
            string web = server.AddressesFor(context).Web;
            var profile = Find(server, profile_id);
            // JsonText.Options sets no naming policy, so XP is sent as XP. The web defaults would
            // make it xp.
            return Results.Json(new
            {
                BadgeUrlData = Enumerable.Range(0, Levels.Top + 1)
                    .Select(level => new { Level = level, URL = $"{web}files/Badges/level-{level}.png",
                        FriendsLimit = FriendModule.MaxFriends }),
                profile.Level,
                XP = profile.Xp,
                XPLevelLimits = Levels.LimitsOf(profile.Level),
            }, JsonText.Options);
        });
    }

    /// <summary>
    /// An unknown id gets the guest's profile, so these routes answer with its level rather than
    /// with 404.
    /// </summary>
    static ProfileRecord Find(GameServer server, int id) => (server.Profiles.Find(id) ?? server.Profiles.Guest()).Value;
}
