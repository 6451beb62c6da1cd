/*
 * Serves two routes per profile id: an HTML page, and the picture on it. Write puts the picture
 * into the page only if the AvatarStore has one, and the browser then fetches it from the second
 * route. That is a request of its own, so it looks up profile and picture again. Both routes
 * answer 404 for an unknown id.
 */
using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pavuro.Server;

/// <summary>Serves a page about each player, with name, level, and the image of the player's avatar.</summary>
sealed class ProfileEndpoints : IWebEndpoints
{
    /// <summary>
    /// Without a leading slash, because SessionEndpoints appends it to a web address that ends in
    /// one.
    /// </summary>
    internal const string Address = "profile/";

    const string Look = """
        body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #1B2430; color: white;
          font: 600 2rem "Open Sans", sans-serif; text-align: center }
        .picture { display: block; width: min(512px, 90vw); border-radius: 12px; margin-bottom: 1.5rem }
        .badge { height: 3rem; vertical-align: middle; margin-right: .75rem }
        """;

    public void Map(IEndpointRouteBuilder routes, GameServer server)
    {
        routes.MapGet($"/{Address}{{id:int}}/", (int id) => server.Profiles.Find(id)?.Value is { } profile
            ? Results.Content(Write(profile, server.Get<AvatarStore>().HasPicture(profile)), "text/html; charset=utf-8")
            : Results.NotFound());
        // The whole picture is in memory until it is sent, so the policy admits 4 requests per
        // address at once and queues up to 200 more.
        routes.MapGet($"/{Address}{{id:int}}/picture.png", (int id, HttpResponse response) =>
        {
            if (server.Profiles.Find(id)?.Value is not { } profile || server.Get<AvatarStore>().PictureOf(profile) is not { } picture)
                return Results.NotFound();
            // The player may upload another one.
            response.Headers.CacheControl = "no-cache";
            // Sent in pieces, as the client reads them.
            return Results.Stream(new MemoryStream(picture), "image/png");
        }).RequireRateLimiting(WebServer.FewAtOnce);
    }

    static string Write(ProfileRecord profile, bool hasPicture)
    {
        // The name goes into title and body as text: A<B is written as A&lt;B, so it can't start a
        // tag.
        string name = WebUtility.HtmlEncode(profile.Name);
        return $"""
            <!doctype html>
            <meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>{name}</title><style>{Look}</style>
            <main>{(hasPicture ? $"""<img class="picture" src="/{Address}{profile.Id}/picture.png" alt="">""" : "")}
            <img class="badge" src="/files/Badges/level-{profile.Level}.png" alt="{profile.Level}">{name}</main>
            """;
    }
}
