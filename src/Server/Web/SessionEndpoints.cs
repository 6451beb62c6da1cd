/*
 * Takes a client's session from its creation to its end over HTTP. POST /packages creates a
 * session package for callers that know the PackageKey. GET /session renews the token, has the
 * world opened, and returns the record from Describe. The URLs in that record lead back to the
 * session, ping and leave routes with the same key, so a client can renew its token again through
 * reauthURL.
 */
using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Serves session data and its renewal, keep-alives, and the notification that a client leaves.</summary>
sealed class SessionEndpoints : IWebEndpoints
{
    public void Map(IEndpointRouteBuilder routes, GameServer server)
    {
        routes.MapGet("/session/{key}", (string key, HttpContext context) =>
        {
            if (server.Sessions.Find(key) is not { } session)
                return Results.NotFound();
            var addresses = server.AddressesFor(context);
            session.WebAddress = addresses.Web;
            // Must come before Describe, which reads session.Token. Otherwise, the client would
            // get the token from before the renewal.
            server.Sessions.RenewToken(session);
            try
            {
                Membership.End(session.Account);
            }
            catch (IOException)
            {
                // The disk is full. The membership ends with a later session.
            }
            // The client is about to join, so its world starts to open.
            server.Rooms.Post(session, static (_, _) => { });
            return Results.Json(Describe(key, session, server, addresses), JsonText.Options);
        });
        routes.MapPost("/packages/{key}", (string key, SessionRequest request) =>
        {
            // For keys of equal length, the comparison takes the same time wherever they differ,
            // so the response time doesn't tell how much of a guess was right.
            if (!CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(server.PackageKey)))
                return Results.NotFound();
            try
            {
                // A full disk doesn't stop Play sessions here. For other modes, the exception is
                // thrown just to share the 507 answer with a ServerStartException from
                // CreateSessionPackage.
                return request.Mode != QBGameMode.Play && server.IsDiskFull
                    ? throw new ServerStartException(ServerStartException.DiskFull)
                    : Results.Text(server.CreateSessionPackage(request));
            }
            catch (ServerStartException failure)
            {
                return Results.Text(failure.Message, statusCode: StatusCodes.Status507InsufficientStorage);
            }
            catch (ArgumentException wrong)
            {
                return Results.Text(wrong.Message, statusCode: StatusCodes.Status422UnprocessableEntity);
            }
        });
        routes.MapGet("/ping/{key}", (string key) => server.Sessions.Find(key) == null ? Results.NotFound() : Results.Ok());
        // Changes nothing: the key isn't looked up, so an unknown one gets 200 too, unlike with
        // ping.
        routes.MapGet("/leave/{key}", (string key) => Results.Ok());
        // The game connection has already saved the world.
        routes.MapPost("/published", () => Results.Ok());
    }

    /// <summary>
    /// The web address must end in a slash, as paths are appended directly: for the key k1, pingURL
    /// is that address followed by ping/k1. If the options have no profile address, or an empty
    /// one, players are sent to the page of ProfileEndpoints.
    /// </summary>
    static object Describe(string key, Session session, GameServer server, (string Game, string Web) addresses)
    {
        var (game, web) = addresses;
        return new
        {
            serverIP = game,
            profileID = session.Account.Value.Id,
            planetID = session.WorldId,
            gameMode = (int)session.Mode,
            language = session.Language,
            embedded = false,
            token = session.Token,
            pingURL = web + "ping/" + key,
            disconnectURL = web + "leave/" + key,
            gamePublishedURL = web + "published",
            reauthURL = web + "session/" + key,
            gameRewardDataURL = web + "reward",
            gameRewardURL = web + "reward",
            region = "local",
            signupURL = server.Options.AddressOf(SitePage.SignUp),
            loginURL = server.Options.AddressOf(SitePage.Login),
            eliteUpgradeURL = server.Options.AddressOf(SitePage.Elite),
            purchaseGoldURL = server.Options.AddressOf(SitePage.Gold),
            playerProfileURL = server.Options.AddressOf(SitePage.Profile) is { Length: > 0 } site
                ? site
                : web + ProfileEndpoints.Address,
            idleURL = server.Options.AddressOf(SitePage.Idle),
            disconnectedURL = server.Options.AddressOf(SitePage.Disconnected),
        };
    }
}
