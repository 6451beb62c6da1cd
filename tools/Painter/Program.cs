using Pavuro.Painter;

// Paints all textures of the game into the given folder. The default is assets/textures, for a start in the root folder of the repository.
var folder = args.FirstOrDefault() ?? Path.Combine("assets", "textures");
MaterialAtlas.Save(Path.Combine(folder, "atlas"));
Icons.Save(Path.Combine(folder, "icons"));
Badges.Save(Path.Combine(folder, "badges"));
Emblems.Save(Path.Combine(folder, "emblems"));
Digits.Save(Path.Combine(folder, "markers", "digits.png"));
Effects.Save(folder);
