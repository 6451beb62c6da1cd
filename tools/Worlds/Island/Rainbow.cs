using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Worlds;

/// <summary>
/// A bridge for two players, from the lighthouse to the terrace under the peak. It appears when the plates at both ends have been stepped
/// on, and stays for two minutes. A single player has to be quick. The coins and crystals above it make players wonder how to get there.
/// </summary>
static class Rainbow
{
    const int Length = 137;

    const float Seconds = 120;

    static readonly byte[] colors =
        [MaterialIds.Red, MaterialIds.Orange, MaterialIds.Yellow, MaterialIds.Grass, MaterialIds.Sky, MaterialIds.Blue, MaterialIds.Purple];

    static readonly Vector3 start = new(82, 53.8f, 19),
        ahead = Vector3.Transform(Vector3.UnitZ, Site.Turned(Degrees));

    const float Degrees = -63.2f;

    public static void Span(Site site)
    {
        var world = site.World;
        var both = Hide(WorldObjectType.And, 0);
        foreach (var (i, place) in new Vector3[] { new(82.2f, 54, 16), new(-45, Ground.TerraceHeight, 78) }.Index())
        {
            var stepped = Hide(WorldObjectType.TimeTrigger, 1 + i, ("time", 0f), ("duration", Seconds));
            world.AddLink(site.Put(WorldObjectType.PressurePlate, place).Id, stepped.Id);
            world.AddLink(stepped.Id, both.Id);
            // Shows players at the other end that somebody is waiting.
            world.AddLink(stepped.Id, site.Put(WorldObjectType.PointLight, place + new Vector3(0, 4, 0), 0,
                ("color", new[] { 1f, 0.5f, 0.9f }), ("intensity", 4f), ("range", 12f), ("halo", 1), ("hide", false)).Id);
            Signpost.Stand(site, "Two at once, or one who runs", "Zu zweit, oder einer rennt",
                place + (i == 0 ? new Vector3(0, 0, -3) : new(3, 0, -2)), i == 0 ? 180 : 120);
        }
        var stands = Hide(WorldObjectType.TimeTrigger, 3, ("time", 0f), ("duration", Seconds));
        var (toggle, model) = (Hide(WorldObjectType.ModelToggle, 4),
            site.Place(site.Model(Build()), start - new Vector3(0, 1, 0), Degrees));
        world.AddLink(both.Id, stands.Id);
        world.AddLink(stands.Id, toggle.Id);
        world.AddObjectLink(toggle.Id, model.Id);
        world.AddLink(stands.Id, site.Put(WorldObjectType.SoundEmitter, new(20, 60, 50), 0, ("url", "AmbientAudio/Music/pvo_mus_ruins"),
            ("range", 2)).Id);

        for (int i = 1; i < 16; i++)
        {
            float away = i * Length / 16f;
            site.Create(i % 3 == 0 ? WorldObjectType.GamePoint : WorldObjectType.GameCoin,
                start + ahead * away + new Vector3(0, Height(away) + 1.2f, 0));
        }

        WorldObjectNode Hide(WorldObjectType type, int i, params ReadOnlySpan<(string, object)> settings) =>
            site.Put(type, new(20 + 1.5f * i, 75, 50), 0, settings);
    }

    /// <summary>Height above its start, in meters. It never rises by more than a quarter from one cell to the next.</summary>
    static float Height(float away)
    {
        float part = away / Length;
        return 28 * part * (1 - part) + (Ground.TerraceHeight - start.Y) * part;
    }

    /// <summary>Its surface starts at the top of the cells of height 0.</summary>
    static CubeModelBuilder Build()
    {
        var bow = new CubeModelBuilder();
        for (int i = 0; i < Length; i++)
        {
            int near = 4 + (int)MathF.Round(4 * Height(i)), far = 4 + (int)MathF.Round(4 * Height(i + 1)), layer = Math.Min(near, far) / 4;
            for (int x = 0; x < colors.Length; x++)
            {
                if (near + far == 8 * layer)
                    bow.Put(x - 3, layer - 1, i, colors[x]);
                else
                {
                    bow[x - 3, layer, i] = CubeShapes.Slope(colors[x], near - 4 * layer, far - 4 * layer);
                    bow.Put(x - 3, layer - 1, i, colors[x]);
                }
            }
        }
        return bow;
    }
}
