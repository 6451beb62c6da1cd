/*
 * Handles GET and POST on /reward: GET reports whether the daily reward is left and the seconds to
 * it, POST claims it. Both first need FindSession to match token, profile and world to one
 * session, and answer 404 otherwise. The claim itself is made within a room, through AskOpen, as
 * requests arrive on any thread.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pavuro.Server;

/// <summary>Serves the daily reward, and lets players claim it.</summary>
sealed class RewardEndpoints : IWebEndpoints
{
    public void Map(IEndpointRouteBuilder routes, GameServer server)
    {
        routes.MapGet("/reward",
            (int profile_id, int planet_id, string token) => FindSession(server, $"{profile_id}", $"{planet_id}", token) is { } session
            ? Results.Json(new
            {
                rewardEnabled = PlayTimeModule.IsDailyLeft(server, session.Account.Value),
                timeInSeconds = PlayTimeModule.SecondsToDaily(server, session.Account.Value),
                xp = PlayTimeModule.XpForDaily,
                gold = 0,
            })
            : Results.NotFound());
        routes.MapPost("/reward", async (HttpRequest request) =>
        {
            // Null stands for a body that isn't a form or can't be read. Missing fields get past
            // this, and lead to 404 in FindSession.
            if (await ReadForm(request) is not { } form)
                return Results.BadRequest("Expected a form.");
            if (FindSession(server, form["profile_id"], form["planet_id"], form["token"]) is not { } session)
                return Results.NotFound();
            // A room answers false if this session's player isn't present in it. If no room
            // answers, the array is empty, which also means not rewarded.
            bool[] answers = await server.Rooms.AskOpen(session, room =>
                room.Players.FirstOrDefault(player => player.IsPresent && player.Session == session) is { } player
                    && room.Get<PlayTimeModule>().ClaimDaily(player));
            return Results.Json(new { rewarded = answers.Contains(true) });
        });
    }

    static async Task<IFormCollection?> ReadForm(HttpRequest request)
    {
        try
        {
            // For other content types, ReadFormAsync throws an InvalidOperationException, which
            // the filter doesn't catch, so the type is tested first.
            return request.HasFormContentType ? await request.ReadFormAsync() : null;
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or NotSupportedException)
        {
            return null;
        }
    }

    /// <summary>Only the player's own client knows the token.</summary>
    static Session? FindSession(GameServer server, string? profile, string? world, string? token) =>
        token != null && server.Sessions.FindHolder(token) is { } session && profile == $"{session.Account.Value.Id}"
            && world == $"{session.WorldId}" ? session : null;
}
