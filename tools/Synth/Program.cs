using Pavuro.Synth;

// Writes all sounds of the game to the given folder. The default is assets/sounds, for a start in the root folder of the repository.
var folder = args.FirstOrDefault() ?? Path.Combine("assets", "sounds");
Parallel.ForEach(Sounds.All, new() { MaxDegreeOfParallelism = 4 }, sound =>
    sound.Make().Save(Path.Combine(folder, sound.Name + ".wav"), sound.Loudness));
Parallel.ForEach(Score.All.Values.Where(score => score.Repeats), new() { MaxDegreeOfParallelism = 4 }, score =>
{
    var (left, right) = Band.Play(score);
    OpusWriter.Save(Path.Combine(folder, "music", score.Name + ".opus"), left, right);
});
