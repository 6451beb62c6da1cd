namespace Pavuro.Client.World;

/// <summary>Colors an object for the team that can use it.</summary>
public abstract class TintObject : Component
{
    public abstract void Tint(Color color);

    public void Tint(float red, float green, float blue, float alpha) => Tint(new Color(red, green, blue, alpha));

    public virtual void TeamTint(QBTeam team) => Tint(team switch
    {
        QBTeam.Blue => "#3B82F6",
        QBTeam.Red => "#EF4444",
        QBTeam.Green => "#22C55E",
        QBTeam.Yellow => "#FACC15",
        _ => Color.White,
    });

    /// <summary>For translucent materials, which need stronger colors. Null for no team.</summary>
    protected static Color? StrongColorOf(QBTeam team) => team switch
    {
        QBTeam.Blue => new(0.01f, 0.54f, 1),
        QBTeam.Red => new(0.855f, 0, 0),
        QBTeam.Green => new(0, 0.655f, 0),
        QBTeam.Yellow => new(1, 1, 0),
        _ => null,
    };
}
