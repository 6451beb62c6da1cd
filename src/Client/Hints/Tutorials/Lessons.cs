using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>What the tutorials teach, in this order.</summary>
public static class Lessons
{
    /// <summary>From one cube to a shape of one's own.</summary>
    public static IReadOnlyList<Lesson> Cubes { get; } =
    [
        new(FirstTimeEvent.BM_CubeTutorialIntro, TM.N_("Try anything: the cube always comes back.")) { Seconds = 3, IsTry = true },
        new(FirstTimeEvent.BM_TryAddingCube, TM.N_("Click the cube.")) { Changes = [EditCubeChange.CubeAdded], IsTry = true },
        new(FirstTimeEvent.BM_TryExtrudingCube, TM.N_("Hold the middle of a side and drag."))
            { Changes = [EditCubeChange.FaceMoved], IsTry = true },
        new(FirstTimeEvent.BM_TryTiltingCube, TM.N_("Now drag an edge.")) { Changes = [EditCubeChange.EdgeMoved], IsTry = true },
        new(FirstTimeEvent.BM_TryTiltingCorner, TM.N_("And a corner.")) { Changes = [EditCubeChange.VertexMoved], IsTry = true },
        new(FirstTimeEvent.BM_CubeTutorialAddedCubes, TM.N_("Build something with 6 cubes.")) { CountsCubes = true, Count = 6 },
        new(FirstTimeEvent.BM_ChangeToolToPaint, TM.N_("Take the brush.")) { Button = TutorialButton.Brush },
        new(FirstTimeEvent.BM_SelectMaterial, TM.N_("Choose a material.")) { Button = TutorialButton.Material },
        new(FirstTimeEvent.BM_CubeTutorialPaintedCubes, TM.N_("Paint 3 cubes.")) { Changes = [EditCubeChange.CubePainted], Count = 3 },
        new(FirstTimeEvent.BM_ChangeToolToDelete, TM.N_("Take the eraser.")) { Button = TutorialButton.Eraser },
        new(FirstTimeEvent.BM_CubeTutorialDeletedCubes, TM.N_("Take 2 cubes away."))
            { Changes = [EditCubeChange.CubeDeleted], Count = 2 },
        new(FirstTimeEvent.BM_CubeTutorialOutro, TM.N_("Enough practice: now for real!")) { Button = TutorialButton.Finish },
    ];

    /// <summary>The same gestures, now in the world.</summary>
    public static IReadOnlyList<Lesson> Terrain { get; } =
    [
        new(FirstTimeEvent.BM_TerrainEditTutorialIntro, TM.N_("Click the ground."))
            { Changes = [EditCubeChange.CubeAdded, EditCubeChange.CubeUnindented] },
        new(FirstTimeEvent.BM_IntroduceControlsTutorial, TM.N_("Now drag it: hills and hollows."))
            { Changes = [EditCubeChange.FaceMoved, EditCubeChange.EdgeMoved, EditCubeChange.VertexMoved] },
        new(FirstTimeEvent.BM_TerrainTutorialText, TM.N_("Happy with it? Then press here.")) { Button = TutorialButton.Finish },
    ];

    /// <summary>
    /// Where he goes on: who has tried all there is to do with a cube, and left then, needn't do so again. Whoever has been through it
    /// and asks for it wants all of it.
    /// </summary>
    public static int FirstOf(IReadOnlyList<Lesson> lessons, FirstTimeState? known)
    {
        if (known is null || lessons.All(lesson => known.HasFirstTimeEventOccured(lesson.Event)))
            return 0;
        int tries = lessons.TakeWhile(static lesson => lesson.IsTry).Count();
        return lessons.Take(tries).All(lesson => known.HasFirstTimeEventOccured(lesson.Event)) ? tries : 0;
    }
}
