using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// Vehicles for players: a ball and a hovercraft near the spawn point, and jetpacks on the hill. The larger jetpack needs level 3.
/// </summary>
static class Vehicles
{
    public static void Park(Site site)
    {
        site.Vehicle(QBWorldObjectDocumentationType.HamsterBall, -15, -94);
        site.Vehicle(QBWorldObjectDocumentationType.Hovercraft, 14, -97, 150);
        site.Vehicle(QBWorldObjectDocumentationType.SmallJetpack, Ground.Hill.X - 11, Ground.Hill.Y + 2, -90);
        // Behind it, facing players who come up the path.
        Signpost.Stand(site, "Gets hot! Land before it explodes.", "Wird heiß! Lande, bevor er explodiert.",
            new(Ground.Hill.X - 13.5f, site.Land.HeightAt(Ground.Hill.X - 13.5f, Ground.Hill.Y - 0.5f), Ground.Hill.Y - 0.5f), -125);
        site.Vehicle(QBWorldObjectDocumentationType.BigJetpack, Ground.Hill.X - 10, Ground.Hill.Y - 7, -90).Data!["levelAmount"] = 3;
    }
}
