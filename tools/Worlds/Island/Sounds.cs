/*
 * Spreads looping surf, wind, forest, water and cave sounds over the island and starts its music.
 * Sources are placed by ground height unless a height is given, so the land must be shaped first.
 */
using System.Numerics;

namespace Pavuro.Worlds;

/// <summary>The ambient sounds of the island.</summary>
static class Sounds
{
    const int Some = 1, Far = 2;

    /// <summary>Meters below the ground.</summary>
    const float Deep = 7;

    public static void Place(Site site)
    {
        // All around the coast, slightly inland, so that the surf is audible from the beach to the first houses.
        const int Beaches = 14;
        for (int i = 0; i < Beaches; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Beaches);
            float away = 60;
            // Walks outwards in steps of 2 until the land is no longer above the water at height
            // 0. The limit of 200 ends the search where no coast is found.
            while (away < 200 && site.Land.HeightAt(sin * away, cos * away) > 0)
                away += 2;
            // The pitch varies from 0.94 to 1.06, so that neighbors differ: i = 0, 1, 2 give 0.94,
            // 1.04, 1.00.
            PlaySound("Nature/pvo_amb_waves", new(sin * away, cos * away), Far, 0.55f, 0.94f + i * 5 % 7 * 0.02f);
        }
        PlaySound("Nature/pvo_amb_wind", Ground.Mountain, Far, 0.8f);
        PlaySound("Nature/pvo_amb_wind", Ground.Hill, Far, 0.45f, 1.1f, height: 48);
        PlaySound("Nature/pvo_amb_forest", Ground.Tree, Far, 0.6f);
        PlaySound("Nature/pvo_amb_forest", new(34, 66), Far, 0.5f, 1.05f);
        PlaySound("Nature/pvo_amb_stream", new(-12, -3), Some, 0.6f);
        PlaySound("Nature/pvo_amb_stream", Ground.Pool, Some, 0.7f, 0.9f);
        PlaySound("Nature/pvo_amb_cave", new(-46, 74), Some, 0.8f, height: 0);
        PlaySound("Nature/pvo_amb_lava", new(-28, 82), Some, 0.7f, height: 0);
        site.PlayMusic("Music/pvo_mus_island", 0.5f);

        // A given height is absolute and used without subtracting Deep.
        void PlaySound(string sound, Vector2 place, int range, float volume, float pitch = 1, float? height = null) =>
            site.PlaySound(sound, new(place.X, height ?? site.Land.HeightAt(place.X, place.Y) - Deep, place.Y), range, volume, pitch);
    }
}
