/*
 * Draws a line between two teleporters and redraws it from both current positions when either one
 * moves; without a renderer it does nothing.
 */
namespace Pavuro.Client.Logic;

/// <summary>Shows builders which two teleporters belong together.</summary>
public sealed class TeleportGroup : Component
{
    public LineRenderer LineRenderer { get; set; } = null!;

    public void Initialize(QBTeleporter first, QBTeleporter second)
    {
        first.PositionChanged += (_, _) => Draw();
        second.PositionChanged += (_, _) => Draw();
        Draw();

        void Draw() => LineRenderer.OrNone()?.Points = [first.WorldPosition, second.WorldPosition];
    }
}
