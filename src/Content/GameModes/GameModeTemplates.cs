/*
 * Builds the templates for a world's rule signs, its spawn points and the plaques for stars and
 * coins. Fill registers the signs and spawn points under a type each, then assigns the two plaques
 * to fields of the pool. Shapes are lists of parts from Form, which Kit and MeshBuilder turn into
 * objects, with the front at negative z. What has to be seen from both sides of a plaque is made
 * in a loop over the yaw angles 0 and 180. The coins beside the number take their shape from
 * GoalTemplates.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Spawn points, and signs: those for a world's rules, and those over objects that cost stars or coins.</summary>
static class GameModeTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        pool.Add<QBSpawnPointBlue>(SpawnPoint("Blue", Paint.TeamBlue));
        pool.Add<QBSpawnPointRed>(SpawnPoint("Red", Paint.TeamRed));
        pool.Add<QBSpawnPointGreen>(SpawnPoint("Green", Paint.TeamGreen));
        pool.Add<QBSpawnPointYellow>(SpawnPoint("Yellow", Paint.TeamYellow));
        // A skull: eyes, nose and the gaps between the teeth are dark parts set into the white
        // ones at negative z.
        pool.Add<QBKillLimit>(Kit.Rule("KillLimit",
            Form.Ball(Paint.White, 0.27f).Scale(1, 0.92f, 1).At(0, 0.22f),
            Form.Box(Paint.White, 0.3f, 0.2f, 0.3f).At(0, 0, -0.03f),
            Form.Ball(Paint.Ink, 0.085f).At(-0.11f, 0.2f, -0.21f),
            Form.Ball(Paint.Ink, 0.085f).At(0.11f, 0.2f, -0.21f),
            Form.Box(Paint.Ink, 0.05f, 0.07f, 0.06f).At(0, 0.08f, -0.24f),
            Form.Box(Paint.Ink, 0.02f, 0.1f, 0.02f, 0).At(-0.05f, -0.04f, -0.18f),
            Form.Box(Paint.Ink, 0.02f, 0.1f, 0.02f, 0).At(0.05f, -0.04f, -0.18f)));
        // An eye whose layers each reach further forward than the one before: the white ball ends
        // at z -0.3, the red one at -0.34 and the dark one at -0.365.
        pool.Add<QBOculusKillLimit>(Kit.Rule("OculusKillLimit",
            Form.Ball(Paint.White, 0.3f).At(0, 0.2f),
            Form.Ball(Paint.Red, 0.17f).At(0, 0.2f, -0.17f),
            Form.Ball(Paint.Ink, 0.09f).At(0, 0.2f, -0.275f),
            Form.Ring(Paint.Red, 0.4f, 0.035f).Turn(pitch: 90).At(0, 0.2f, -0.05f),
            Tick(0), Tick(90), Tick(180), Tick(270)));
        // An hourglass. The glass is centered at y 0.22 and reaches 0.27 up and down, so its ends
        // at -0.05 and 0.49 are hidden inside the two wooden discs.
        pool.Add<QBRoundCube>(Kit.Rule("RoundTime",
            Form.Tube(Paint.Wood, 0.25f, 0.08f).At(0, -0.08f),
            Form.Tube(Paint.Wood, 0.25f, 0.08f).At(0, 0.52f),
            Form.Turned(Paint.Glass,
                new(0.2f, 0.27f), new(0.19f, 0.15f), new(0.05f, 0.02f),
                new(0.05f, -0.02f), new(0.19f, -0.15f), new(0.2f, -0.27f)).At(0, 0.22f),
            Form.Turned(Paint.Gold, new(0, 0.05f), new(0.17f, -0.1f), new(0.21f, -0.26f), new(0, -0.26f)).At(0, 0.22f),
            Post(0), Post(120), Post(240)));
        pool.Add<TeamEditor>(Kit.Rule("Teams",
            Pawn(Paint.TeamBlue).At(-0.2f, -0.1f, -0.17f),
            Pawn(Paint.TeamRed).At(0.2f, -0.1f, -0.17f),
            Pawn(Paint.TeamGreen).At(-0.2f, -0.1f, 0.19f),
            Pawn(Paint.TeamYellow).At(0.2f, -0.1f, 0.19f)));

        var (front, back, board) = Kit.Plaque("StarDisplay", "5", Form.Cut(Paint.Gold, 0.14f, Form.Star(5, 0.2f, 0.1f)));
        pool.StarDisplayTemplate = board.Add(new StarDisplayObject { FrontText = front, BackText = back, Shine = Shine(board) });
        // One for each side, in front of the number.
        var coin = new SceneObject("Coins");
        // Turning the offset along with the coin puts it at the same place as seen from either
        // face: (-0.52, 0, -0.04) becomes (0.52, 0, 0.04) at 180.
        foreach (float yaw in (float[])[0, 180])
        {
            var side = MeshBuilder.Object("Coin", GoalTemplates.Coin());
            (side.Transform.LocalPosition, side.Transform.LocalScale) =
                (Vector3.Transform(new(-0.52f, 0, -0.04f), Rotations.FromAngles(0, yaw, 0)), new(0.42f, 0.42f, 0.4f));
            side.Transform.LocalAngles = new(0, yaw, 0);
            coin.Children.Add(side);
        }
        (front, back, board) = Kit.Plaque("GameCoinDisplay", "250", width: 1.6f);
        // From here on, front, back and board belong to the coin plaque, so work on the star
        // plaque has to come before. Both coins share one parent, which lets the display handle
        // them as a single object.
        pool.GameCoinDisplayTemplate = board.Add(new GameCoinDisplayObject { TextMesh1 = front, TextMesh2 = back, CoinMesh = coin });
        board.Children.Add(coin);

        // The order matters: the tick is moved out from the origin, rolled around it, and only
        // then raised to the eye's center. Tick(0) ends up at y 0.59 and Tick(180) at -0.19.
        static Part Tick(float roll) => Form.Box(Paint.Red, 0.05f, 0.15f, 0.05f).At(0, 0.39f, -0.05f).Turn(roll: roll).At(0, 0.2f);

        // Moved out by 0.2 before the turn, so that the yaw carries it around the glass.
        static Part Post(float yaw) => Form.Tube(Paint.Bark, 0.03f, 0.56f).At(0, 0.22f, 0.2f).Turn(yaw: yaw);
    }

    /// <summary>Behind the star on either side, as soon as the player has collected it.</summary>
    static StreamedSharedMaterialHandler Shine(SceneObject board)
    {
        // One material serves both cards and the component with the texture's address, so a
        // texture put into it shows on both sides.
        var look = new Material("UnlitFade") { MainTexture = new(1, 1), Color = "#FFE9A8" };
        foreach (float yaw in (float[])[0, 180])
            board.Children.Add(new SceneObject("Shine")
            {
                Transform = { LocalPosition = Vector3.Transform(new(-0.34f, 0, -0.055f), Rotations.FromAngles(0, yaw, 0)),
                    LocalAngles = new(0, yaw, 0), LocalScale = new(0.52f) },
                Components = { new MeshFilter { Mesh = Shapes.Card }, new MeshRenderer { SharedMaterial = look, Shadows = ShadowMode.Off } },
            });
        // The component that has the address is on a separate template object and not on the board
        // itself.
        return board.Add(new StreamedSharedMaterialHandler { StreamedTextureToSharedMaterialTemplate = new("Shine")
            { Components = { new StreamedTextureToSharedMaterial { Url = "Labels/shine", Material = look } } } });
    }

    /// <summary>
    /// The profile runs from the tip down to y 0, with x as the radius, so a pawn stands on its
    /// origin.
    /// </summary>
    static Part Pawn(Color color) =>
        Form.Turned(color,
            new(0, 0.42f), new(0.065f, 0.395f), new(0.09f, 0.33f), new(0.065f, 0.265f), new(0.05f, 0.25f),
            new(0.08f, 0.1f), new(0.14f, 0.04f), new(0.14f, 0), new(0, 0));

    /// <summary>Players who start here have their feet at its position and look along the arrow.</summary>
    static ObjectTemplate SpawnPoint(string team, Color color) =>
        Kit.Thing($"SpawnPoint{team}", Kit.Box(1, 2, 1, new(0, 1, 0)), MeshBuilder.Object("Pawn",
            Form.Tube(Paint.White, 0.5f, 0.08f).At(0, 0.04f),
            Form.Tube(color, 0.44f, 0.1f).At(0, 0.06f),
            Form.Cut(Paint.White, 0.1f, new(0, 0.26f), new(0.22f, 0), new(-0.22f, 0)).Turn(pitch: 90).At(0, 0.09f, 0.24f),
            Form.Turned(color,
                new(0, 1.9f), new(0.17f, 1.85f), new(0.27f, 1.7f), new(0.28f, 1.55f), new(0.18f, 1.36f),
                new(0.2f, 1.3f), new(0.14f, 1.26f), new(0.2f, 0.6f), new(0.34f, 0.2f), new(0.34f, 0.1f)),
            Form.Ball(Paint.White, 0.055f).At(-0.1f, 1.66f, 0.23f),
            Form.Ball(Paint.White, 0.055f).At(0.1f, 1.66f, 0.23f))).ForBuilders();
}
