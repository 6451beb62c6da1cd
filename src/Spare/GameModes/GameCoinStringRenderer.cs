using Pavuro.Client.Editor;

namespace Pavuro.Spare;

/// <summary>The strings on which prices hang. Sits on the main camera.</summary>
public sealed class GameCoinStringRenderer : Component
{
    /// <summary>For one frame.</summary>
    public void AddString(Vector3 start, Vector3 end, Color color) => Get<LineDrawManager>()!.DrawLineDirect(new(start, end, color));
}
