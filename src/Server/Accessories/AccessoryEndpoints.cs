/*
 * Registers one download route for each accessory kind, which answers with a zip that holds the
 * kind's look as JSON. Pack runs at the first request for a kind, and the Lazy keeps its bytes for
 * later ones.
 */
using System.IO.Compression;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Serves the looks of all accessories, as bundles among the streamed files.</summary>
sealed class AccessoryEndpoints : IWebEndpoints
{
    public void Map(IEndpointRouteBuilder routes, GameServer server)
    {
        foreach (var kind in AccessoryKinds.All)
        {
            var bundle = new Lazy<byte[]>(() => Pack(kind.Look));
            routes.MapGet($"/files/AssetBundles/{kind.Path}", () => Results.Bytes(bundle.Value, "application/zip"));
        }
    }

    static byte[] Pack(AccessoryLook look)
    {
        var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        using (var entry = archive.CreateEntry("look.json").Open())
            entry.Write(Encoding.UTF8.GetBytes(JsonText.Of(look)));
        // Only complete after the using block: closing the archive writes the zip's directory,
        // without which it can't be opened.
        return packed.ToArray();
    }
}
