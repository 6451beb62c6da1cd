namespace Pavuro.Client.World;

/// <summary>Gives a thing the colour of those who may use it.</summary>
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
}
