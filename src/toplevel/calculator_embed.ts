/** The script that host pages load. */
import '#styles/host-page.css';
import 'virtual:icons.css';
import '#styles/main.css';
import '#api/calculator';
