/** The script that host pages load. */
import 'virtual:icons.css';
import '#styles/main.css';
import '#api/calculator';
