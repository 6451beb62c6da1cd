using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// Stairs that wind to the left around a pillar of three by three cells, two cells wide. Players can walk up without jumping, and have
/// enough headroom.
/// </summary>
static class Stairs
{
    /// <summary>Height of one flight. Four flights go around once.</summary>
    public const int Rise = 3;

    const int HeadRoom = 3;

    /// <param name="rail">Material of the railing on the outer side, if that is open.</param>
    public static void Build(CubeModelBuilder cubes, int flights, byte steps, byte landings, byte? rail = null)
    {
        for (int i = 0; i < flights; i++)
        {
            var flight = cubes.From(0, i * Rise, 0, -i);
            for (int step = 0; step < Rise; step++)
            {
                int z = step - 1;
                flight.Fill(2, step, z, 3, step, z, CubeShapes.Slope(steps));
                flight.Clear(2, step + 1, z, 3, step + HeadRoom, z);
                if (i > 0 || step > 0)
                    flight.Fill(2, step - 1, z, 3, step - 1, z, CubeShapes.Underside(steps));
                if (rail is { } board)
                    flight.Fill(4, step, z, 4, step + 1, z, CubeShapes.Box(board, 0, 0, 0, 1, 4, 4));
            }
            flight.Fill(2, Rise - 1, 2, 3, Rise - 1, 3, landings);
            flight.Clear(2, Rise, 2, 3, Rise - 1 + HeadRoom, 3);
            if (rail is { } fence && i < flights - 1)
            {
                flight.Fill(4, Rise - 1, 2, 4, Rise, 3, CubeShapes.Box(fence, 0, 0, 0, 1, 4, 4));
                flight.Fill(2, Rise - 1, 4, 3, Rise, 4, CubeShapes.Box(fence, 0, 0, 0, 4, 4, 1));
            }
        }
    }
}
