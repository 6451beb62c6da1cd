using Pavuro.Model;

namespace Pavuro.Island;

/// <summary>A staircase that winds to the left around a pillar of three by three cells, two cells wide, without steps to jump.</summary>
static class Stairs
{
    /// <summary>How much one flight climbs; four go once around.</summary>
    public const int Rise = 3;

    public static void Build(Cubes cubes, int flights, byte steps, byte landings)
    {
        for (int i = 0; i < flights; i++)
        {
            var flight = cubes.From(0, i * Rise, 0, -i);
            for (int step = 0; step < Rise; step++)
            {
                flight.Fill(2, step, step - 1, 3, step, step - 1, Cut.Slope(steps));
                if (i > 0 || step > 0)
                    flight.Fill(2, step - 1, step - 1, 3, step - 1, step - 1, Cut.Underside(steps));
            }
            flight.Fill(2, Rise - 1, 2, 3, Rise - 1, 3, Cut.Box(landings, 0, 2, 0, 4, 4, 4));
        }
    }

    /// <summary>Opens the floor above the last flight, where heads come through.</summary>
    public static void Open(Cubes cubes, int flights) =>
        cubes.From(0, flights * Rise, 0, 1 - flights).Clear(2, -1, -3, 3, -1, 1);
}
