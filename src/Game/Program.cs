Console.WriteLine("pavuro");
