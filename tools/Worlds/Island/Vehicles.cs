using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// What players can drive: a ball and a hovercraft where they arrive, with some bumpers for the ball, and what flies on the hill, most of
/// it for those who come again.
/// </summary>
static class Vehicles
{
    public static void Park(Site site)
    {
        site.Vehicle(QBWorldObjectDocumentationType.HamsterBall, -15, -94);
        site.Vehicle(QBWorldObjectDocumentationType.Hovercraft, 14, -97, 150);
        site.Vehicle(QBWorldObjectDocumentationType.SmallJetpack, Ground.Hill.X - 11, Ground.Hill.Y + 2, -90);
        // Behind it, for whoever comes up the path.
        Signpost.Stand(site, "Gets hot! Land before it explodes.", "Wird heiß! Lande, bevor er explodiert.",
            new(Ground.Hill.X - 13.5f, site.Land.HeightAt(Ground.Hill.X - 13.5f, Ground.Hill.Y - 0.5f), Ground.Hill.Y - 0.5f), -125);
        site.Vehicle(QBWorldObjectDocumentationType.BigJetpack, Ground.Hill.X - 10, Ground.Hill.Y - 7, -90).Data!["levelAmount"] = 3;
        site.Vehicle(QBWorldObjectDocumentationType.Saucer, Ground.Hill.X - 4, Ground.Hill.Y - 13, -90).Data!["levelAmount"] = 6;
        foreach (var (x, z) in new[] { (-22, -88), (-27, -94), (-21, -100) })
            site.Put(WorldObjectType.Bumper, new(x, site.Land.HeightAt(x, z), z));
    }
}
