using Pavuro.Client.Editor;

namespace Pavuro.Spare;

/// <summary>Draws the strings that price tags hang from. Belongs on the main camera.</summary>
public sealed class GameCoinStringRenderer : Component
{
    /// <summary>Lasts for one frame.</summary>
    public void AddString(Vector3 start, Vector3 end, Color color) => Get<LineDrawManager>()!.DrawLineDirect(new(start, end, color));
}
