/*
 * Fills a template pool with the materials and objects for wiring logic: connectors, links and a
 * spherical range display. Fill drives everything and stores each result in the pool. The
 * connector methods return scene objects, while Link and SphereRange return a component and build
 * its scene object along the way.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>Connectors, links and ranges, which only builders see.</summary>
static class WiringTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        // The red and blue materials must be set before the two Plug calls, which read them back
        // from the pool: red for the input, blue for the output.
        pool.LogicCubeConnectorRedMaterial = Connector("#EA5548");
        pool.LogicCubeConnectorRedSelectedMaterial = Connector("#FFB0A0");
        pool.LogicCubeConnectorBlueMaterial = Connector("#3F7FE8");
        pool.LogicCubeConnectorBlueSelectedMaterial = Connector("#A8D0FF");
        pool.LogicInputConnectorTemplate = Plug("InputConnector", pool.LogicCubeConnectorRedMaterial, inward: true);
        pool.LogicOutputConnectorTemplate = Plug("OutputConnector", pool.LogicCubeConnectorBlueMaterial, inward: false);
        pool.LogicObjectConnectorTemplate = ObjectConnector();
        // The callback sets collider and line on the concrete script type, because Link knows the
        // script only as a LinkObjectBase.
        pool.LinkObject = Link(new LinkObjectScript(), "Link", "#8CFF9E",
            (link, box, line) => (link.BoxCollider, link.LineRenderer) = (box, line));
        pool.ObjectLinkObject = Link(new ObjectLinkObjectScript { IsObjectLink = true }, "ObjectLink", "#FACC15",
            (link, box, line) => (link.BoxCollider, link.LineRenderer) = (box, line));
        pool.RangeVisualizationObject = SphereRange();
        pool.ObjectHiddenMaterial = new("UnlitFade") { Color = "#FFFFFF1A" };
    }

    static Material Connector(Color color) => new(MeshBuilder.Material.Shader) { Color = color };

    /// <summary>A ball in a ring, with a tip that shows the direction of signals: from left to right.</summary>
    static SceneObject Plug(string name, Material material, bool inward)
    {
        // The tip has the same turn for both kinds, from up to +x; inward only changes its offset
        // from 0.28 to 0.26.
        var plug = MeshBuilder.Object(name,
            Form.Ball(Paint.White, 0.17f),
            Form.Ring(Paint.White, 0.21f, 0.04f).Turn(roll: 90),
            Form.Tube(Paint.White, 0.12f, 0.2f, 0).Turn(roll: -90).At(inward ? 0.26f : 0.28f, 0));
        plug.Layer = Kit.LogicLayer;
        // The shapes are painted white, so the colour comes from this material, which is the
        // pool's own instance.
        plug.Get<MeshRenderer>()!.SharedMaterial = material;
        return plug.With(new SphereCollider { Radius = 0.28f });
    }

    static SceneObject ObjectConnector()
    {
        // Unlike Plug, this assigns no material, so the yellow and ink paints give the colours.
        var connector = MeshBuilder.Object("ObjectConnector",
            Form.Box(Paint.Yellow, 0.3f, 0.3f, 0.3f, 0.06f),
            Form.Tube(Paint.Yellow, 0.12f, 0.2f, 0).Turn(pitch: -90).At(0, 0, -0.26f),
            Form.Box(Paint.Ink, 0.16f, 0.32f, 0.16f, 0.02f));
        connector.Layer = Kit.LogicLayer;
        return connector.With(new SphereCollider { Radius = 0.28f });
    }

    static T Link<T>(T link, string name, Color color, Action<T, BoxCollider, LineRenderer> connect) where T : LinkObjectBase
    {
        // The script and the child object named Line must hold the same two instances.
        var (box, line) = (Kit.Box(1, 1, 1), Kit.Way(color));
        connect(link, box, line);
        _ = new SceneObject(name) { Layer = Kit.LogicLayer, Components = { link },
            Children = { new SceneObject("Line") { Layer = Kit.LogicLayer, Components = { box, line } } } };
        return link;
    }

    static SphereVolumeIndicator SphereRange()
    {
        var dots = new Material("Particle") { MainTexture = Assets.Texture("lines/dots"), Color = "#FFB224" };
        var (xy, yz, zx) = (Circle(), Circle(), Circle());
        var indicator = new SphereVolumeIndicator { RangeIndicatorXY = xy, RangeIndicatorYZ = yz, RangeIndicatorZX = zx,
            LineDotMaterial = dots, LineWidth = 0.1f, CircleSergmentCount = 32, LineDotDensity = 10 };
        // The unturned circle serves as ZX. A quarter turn about x stands it up as XY, and one
        // about z as YZ.
        _ = new SceneObject("SphereRange")
        {
            Components = { indicator },
            Children =
            {
                new SceneObject("XY") { Transform = { LocalAngles = new(90, 0, 0) }, Components = { xy } },
                new SceneObject("YZ") { Transform = { LocalAngles = new(0, 0, 90) }, Components = { yz } },
                new SceneObject("ZX") { Components = { zx } },
            },
        };
        return indicator;

        // Each call makes a new renderer, but all share one material. The points are local, so
        // they turn with the child that holds them.
        LineRenderer Circle() => new() { Points = Kit.Circle(32, 1), IsLocal = true, SharedMaterial = dots };
    }
}
